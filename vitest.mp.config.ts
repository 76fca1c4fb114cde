import { defineConfig } from 'vitest/config'

// Built pages of the mini program, run by the platform's own compiler and component system.
export default defineConfig({
  test: {
    include: ['tests/mp/**/*.test.ts'],
    environment: 'jsdom',
    testTimeout: 30_000,
    // All of them run the same copy of the build.
    fileParallelism: false,
  },
})

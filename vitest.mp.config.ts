import process from 'node:process'
import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'

// Tests of the built mini program, which run in the platform's own compiler and component system.
export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  test: {
    include: ['tests/mp/**/*.test.ts'],
    environment: 'jsdom',
    env: loadEnv('test', process.cwd(), 'VITE_'),
    silent: 'passed-only',
    testTimeout: 120_000,
    // All test files use the same copy of the build.
    fileParallelism: false,
  },
})

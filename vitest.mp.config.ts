import process from 'node:process'
import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'

// Built pages of the mini program, run by the platform's own compiler and component system.
export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  test: {
    include: ['tests/mp/**/*.test.ts'],
    environment: 'jsdom',
    env: loadEnv('test', process.cwd(), 'VITE_'),
    silent: 'passed-only',
    testTimeout: 30_000,
    // All of them run the same copy of the build.
    fileParallelism: false,
  },
})

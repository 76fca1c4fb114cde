import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { virtualRoutes } from './tools/vitePlugins'

// The framework's plugins only run in its own command line, so unit tests don't use them.
export default defineConfig({
  plugins: [virtualRoutes()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: ['tests/uniStub.ts'],
    env: loadEnv('test', '.', 'VITE_'),
    // Only prints the console output of tests that fail.
    silent: 'passed-only',
    // Generous, so that a busy machine doesn't cause flaky tests.
    testTimeout: 30_000,
  },
})

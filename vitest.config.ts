import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config'

// The clinic's clock, wherever the tests run.
process.env.TZ = 'Asia/Shanghai'

export default mergeConfig(app, defineConfig({
  test: {
    include: ['**/*.test.ts'],
    exclude: ['node_modules/**', 'dist/**', 'journeys/**'],
  },
}))

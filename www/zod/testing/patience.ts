/** On a busy machine a second, the usual limit, can be too short for what a test waits for. */
import { vi } from 'vitest'

const { waitFor, waitUntil } = vi
const timeout = 15_000
vi.waitFor = (callback, options = { timeout }) => waitFor(callback, options)
vi.waitUntil = (callback, options = { timeout }) => waitUntil(callback, options)

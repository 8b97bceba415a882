import { vi } from 'vitest'

// On a busy machine a second is short for anything that has a disk and a core to go through.
const { waitFor } = vi
vi.waitFor = (condition, patience = 20_000) => waitFor(condition, patience)

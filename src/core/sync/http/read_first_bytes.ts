interface LimitedData {
  readonly bytes: Buffer
  /** False if the data was longer than the size limit and was cut off. */
  readonly isComplete: boolean
}

/**
 * Reads the first `maxLength` bytes of a stream and ignores the rest. A sender that never stops would otherwise fill the
 * memory.
 */
export async function readFirstBytes(
  maxLength: number,
  chunks: AsyncIterable<Uint8Array> | null,
): Promise<LimitedData> {
  const read: Uint8Array[] = []
  let length = 0
  for await (const chunk of chunks ?? []) {
    read.push(chunk)
    length += chunk.length
    // Leaving this loop closes the connection to the sender.
    if (length > maxLength) break
  }
  return { bytes: Buffer.concat(read).subarray(0, maxLength), isComplete: length <= maxLength }
}

interface Answer {
  readonly bytes: Buffer
  /** False if the data was cut off. */
  readonly isWhole: boolean
}

/** Reads at most `longest` bytes. A sender that never stops would otherwise fill the memory. */
export async function readLimited(
  longest: number,
  pieces: AsyncIterable<Uint8Array> | null,
): Promise<Answer> {
  const read: Uint8Array[] = []
  let length = 0
  for await (const piece of pieces ?? []) {
    read.push(piece)
    length += piece.length
    // Leaving the loop closes the connection.
    if (length > longest) break
  }
  return { bytes: Buffer.concat(read).subarray(0, longest), isWhole: length <= longest }
}

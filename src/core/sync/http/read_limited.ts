interface Answer {
  readonly bytes: Buffer
  /** False when there would have been more. */
  readonly isWhole: boolean
}

/** Reads what a stranger sends, up to a length in bytes: some never come to an end, and would fill the memory. */
export async function readLimited(
  longest: number,
  pieces: AsyncIterable<Uint8Array> | null,
): Promise<Answer> {
  const read: Uint8Array[] = []
  let length = 0
  for await (const piece of pieces ?? []) {
    read.push(piece)
    length += piece.length
    // Leaving the loop ends the connection.
    if (length > longest) break
  }
  return { bytes: Buffer.concat(read).subarray(0, longest), isWhole: length <= longest }
}

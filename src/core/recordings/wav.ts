/** As 16-bit samples, one after the other for each channel. */
export interface Sound {
  readonly rate: number
  readonly channels: number
}

export const headerLength = 44

/** What stands before so many bytes of sound in a WAV file. */
export function wavHeader(length: number, { rate, channels }: Sound): Buffer {
  const frame = channels * 2
  const header = Buffer.alloc(headerLength)
  header.write('RIFF', 0)
  header.writeUInt32LE(headerLength - 8 + length, 4)
  header.write('WAVEfmt ', 8)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(channels, 22)
  header.writeUInt32LE(rate, 24)
  header.writeUInt32LE(rate * frame, 28)
  header.writeUInt16LE(frame, 32)
  header.writeUInt16LE(16, 34)
  header.write('data', 36)
  header.writeUInt32LE(length, 40)
  return header
}

/** Format of the audio: 16-bit samples, alternating between the channels. */
interface AudioFormat {
  readonly rate: number
  readonly channels: number
}

export const headerLength = 44

/** Maximum length of the audio in bytes that fits into the 32-bit fields of a WAV header. The file itself can be longer. */
const maxLength = 0xffff_ffff - headerLength

/** Returns the header of a WAV file that contains `audioLength` bytes of audio. */
export function wavHeader(audioLength: number, { rate, channels }: AudioFormat): Buffer {
  const frame = channels * 2
  const length = Math.min(audioLength, maxLength)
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

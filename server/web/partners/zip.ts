/** As much of the ZIP format as a workbook of a few text files needs. */
import { crc32, deflateRawSync, inflateRawSync } from 'node:zlib'

const signatures = { file: 0x04_03_4b_50, entry: 0x02_01_4b_50, end: 0x06_05_4b_50 }
const [version, deflated, firstDay] = [20, 8, 0x21]
/** A small archive can unpack to any size. */
const largestFile = 8 * 1024 * 1024

/**
 * Writes each value in the given number of bytes, lowest byte first: shorts(20, 8) gives 14 00 08
 * 00. A value that doesn't fit makes writeUIntLE throw, so no length is silently cut.
 */
function littleEndian(size: 2 | 4, ...values: number[]): Buffer {
  const bytes = Buffer.alloc(size * values.length)
  values.forEach((value, index) => bytes.writeUIntLE(value, index * size, size))
  return bytes
}
const shorts = (...values: number[]): Buffer => littleEndian(2, ...values)
const longs = (...values: number[]): Buffer => littleEndian(4, ...values)

export function zip(texts: Record<string, string>): Buffer {
  const [files, entries]: [Buffer[], Buffer[]] = [[], []]
  let offset = 0
  for (const [path, text] of Object.entries(texts)) {
    const [name, content] = [Buffer.from(path), Buffer.from(text)]
    const packed = deflateRawSync(content)
    // These 26 bytes are the same in a file's header and in its directory entry. With the
    // signature they make the 30 bytes that unzip skips, and with the entry's other fields the 46
    // before its name. The fixed time and date let equal texts give equal archives.
    const facts = Buffer.concat([
      shorts(version, 0, deflated, 0, firstDay),
      longs(crc32(content), packed.length, content.length),
      shorts(name.length, 0),
    ])
    const file = Buffer.concat([longs(signatures.file), facts, name, packed])
    files.push(file)
    entries.push(
      Buffer.concat([longs(signatures.entry), shorts(version), facts, shorts(0, 0, 0), longs(0, offset), name]),
    )
    offset += file.length
  }
  // By now offset is the length of all files together, which is where the directory begins.
  const directory = Buffer.concat(entries)
  const end = [
    longs(signatures.end),
    shorts(0, 0, files.length, files.length),
    longs(directory.length, offset),
    shorts(0),
  ]
  return Buffer.concat([...files, directory, ...end])
}

/** The text of one file, if the archive has it. Throws for anything that is no archive. */
export function unzip(archive: Buffer, path: string): string | undefined {
  const end = archive.lastIndexOf(longs(signatures.end))
  if (end < 0) throw new Error('Not a ZIP archive')
  const [short, long] = [(at: number) => archive.readUInt16LE(at), (at: number) => archive.readUInt32LE(at)]
  // Follows the directory from the start noted in the end record, until something other than an
  // entry comes. A position outside the buffer makes the read throw.
  for (let entry = long(end + 16); long(entry) === signatures.entry;) {
    const nameEnd = entry + 46 + short(entry + 28)
    if (archive.toString('utf8', entry + 46, nameEnd) === path) {
      const file = long(entry + 42)
      // The lengths of name and extra field come from the file's own header, as the extra field
      // can differ from that in the directory. The packed size comes from the directory, because a
      // header may leave it at zero.
      const start = file + 30 + short(file + 26) + short(file + 28)
      const content = archive.subarray(start, start + long(entry + 20))
      return String(
        short(entry + 10) === deflated ? inflateRawSync(content, { maxOutputLength: largestFile }) : content,
      )
    }
    entry = nameEnd + short(entry + 30) + short(entry + 32)
  }
  return undefined
}

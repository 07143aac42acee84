import { type FileHandle, open } from "node:fs/promises"

/** What a face says about itself in its OS/2 table. */
export interface SystemFace {
  /** 400 is regular, 700 bold. A variable face has all weights from its lightest to its heaviest. */
  readonly lightest: number
  readonly heaviest: number
  readonly isItalic: boolean
  hasRange(bit: number): boolean
  hasCodePage(bit: number): boolean
}

/** Real collections have some 40 faces, and faces some 30 tables. */
const MOST_FACES = 64
const MOST_TABLES = 128
const MOST_AXES = 64
const AXIS_SIZE = 20

/** Reads a few hundred bytes of the file, however large it is; no faces for what is no font. */
export async function readFaces(path: string): Promise<readonly SystemFace[]> {
  const file = await open(path)
  try {
    const head = await readBytes(file, 0, 12 + 4 * MOST_FACES)
    const isCollection = head.toString("latin1", 0, 4) === "ttcf"
    const count = isCollection ? Math.min(head.readUInt32BE(8), MOST_FACES) : 0
    const starts = isCollection
      ? Array.from({ length: count }, (_, index) => head.readUInt32BE(12 + 4 * index))
      : [0]
    const faces: SystemFace[] = []
    for (const start of starts) {
      const face = await readFace(file, start)
      if (face) faces.push(face)
    }
    return faces
  } finally {
    await file.close()
  }
}

async function readFace(file: FileHandle, start: number): Promise<SystemFace | undefined> {
  const directory = await readBytes(file, start, 12 + 16 * MOST_TABLES)
  const count = Math.min(directory.readUInt16BE(4), MOST_TABLES)
  const places = new Map<string, number>()
  for (let record = 12; record < 12 + 16 * count; record += 16) {
    const tag = directory.toString("latin1", record, record + 4)
    places.set(tag, directory.readUInt32BE(record + 8))
  }
  const place = places.get("OS/2")
  if (place === undefined) return undefined
  const table = await readBytes(file, place, 86)
  // The first version has no code pages.
  const hasCodePages = table.readUInt16BE(0) > 0
  const weight = table.readUInt16BE(4)
  const axes = places.get("fvar")
  const range = axes === undefined ? undefined : await readWeightAxis(file, axes)
  return {
    ...(range ?? { lightest: weight, heaviest: weight }),
    isItalic: (table.readUInt16BE(62) & 1) === 1,
    hasRange: (bit) => hasBit(table, 42, bit),
    hasCodePage: (bit) => hasCodePages && hasBit(table, 78, bit)
  }
}

/** Undefined for a variable face that has one weight, but different widths or the like. */
async function readWeightAxis(
  file: FileHandle,
  place: number
): Promise<Pick<SystemFace, "lightest" | "heaviest"> | undefined> {
  const head = await readBytes(file, place, 12)
  const count = Math.min(head.readUInt16BE(8), MOST_AXES)
  const axes = await readBytes(file, place + head.readUInt16BE(4), AXIS_SIZE * count)
  for (let at = 0; at < axes.length; at += AXIS_SIZE) {
    if (axes.toString("latin1", at, at + 4) !== "wght") continue
    // Between them stands the weight that the file has by itself.
    return { lightest: axes.readInt16BE(at + 4), heaviest: axes.readInt16BE(at + 12) }
  }
  return undefined
}

/** Bits are counted from the lowest of the first 32-bit number. */
function hasBit(table: Buffer, at: number, bit: number): boolean {
  return ((table.readUInt32BE(at + 4 * Math.floor(bit / 32)) >>> (bit % 32)) & 1) === 1
}

/** Beyond the end of the file there are zeros. */
async function readBytes(file: FileHandle, position: number, length: number): Promise<Buffer> {
  const bytes = Buffer.alloc(length)
  await file.read(bytes, 0, length, position)
  return bytes
}

/*
 * Checks the rules for new files with real bytes: small pictures, bitmaps, zip archives and
 * encrypted containers are built in memory and sent through `checkNewFiles`. The size, count,
 * conversion and restriction rules are then called directly, because their limits are easier to
 * reach that way. The big table gives for each file either what it becomes or what the user is
 * told.
 */
import { strToU8, zipSync } from "fflate"
import { expect, it, vi } from "vitest"
import { DEFAULT_MAX_FILE_SIZE_BYTES, FILE_VALIDATION_LIMITS } from "../checks/fileLimits.ts"
import { validateFiles } from "../checks/validateFiles.ts"
import { validateMaxFileCountPerType } from "../checks/validateMaxFileCountPerType.ts"
import { convertConvertibleImageFileOrThrow } from "../conversion/convertConvertibleImageFile.ts"
import { t } from "../fixtures/englishTexts.ts"
import type { FileType } from "../kinds/acceptedFileTypes.ts"
import { getSupportedFiles, restrictSupportedFiles } from "../kinds/supportedFiles.ts"
import { checkNewFiles, type IntakeRules } from "./checkNewFiles.ts"

/**
 * An empty configuration allows every kind, and pictures may be converted. Since `acceptsAnyFile`
 * is false, the files take the strict path through `validateFiles` or `validateAIPEncryptedFiles`.
 */
const supported = restrictSupportedFiles(getSupportedFiles({}), { attachmentAcceptsAnyFile: false })
const rules: IntakeRules = {
  supported,
  aipEnabled: true,
  getMaxFileSizeBytes: async () => DEFAULT_MAX_FILE_SIZE_BYTES,
  t
}

async function draw(width: number, height: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height)
  // Some browsers refuse to encode a canvas that has no rendering context, so one is requested
  // although nothing is drawn with it.
  canvas.getContext("2d")
  return canvas.convertToBlob({ type: "image/png" })
}

/** More pixels than the browser opens. */
async function enlarge(png: Promise<Blob>): Promise<Blob> {
  const bytes = await (await png).arrayBuffer()
  const view = new DataView(bytes)
  // In a PNG the width stands at byte 16 and the height at byte 20, both big-endian, which is the
  // default of `setUint32`. The pixel data stays that of the small picture; only the header claims
  // 900 million pixels.
  view.setUint32(16, 30_000)
  view.setUint32(20, 30_000)
  return new Blob([bytes])
}

/** Two by two white pixels. */
function bitmap(): Blob {
  // 54 bytes of headers (14 for the file, 40 for the picture), then the pixels. A row of two
  // pixels takes 2 × 3 = 6 bytes and is padded to 8, so two rows need 16. The numbers of this
  // format are little-endian, hence `true` in each call.
  const bytes = new Uint8Array(54 + 16)
  const view = new DataView(bytes.buffer)
  bytes.set(strToU8("BM"))
  view.setUint32(2, bytes.length, true)
  view.setUint32(10, 54, true)
  view.setUint32(14, 40, true)
  view.setInt32(18, 2, true)
  view.setInt32(22, 2, true)
  view.setUint16(26, 1, true)
  view.setUint16(28, 24, true)
  return new Blob([bytes.fill(255, 54)])
}

const office = (...names: string[]) =>
  new Blob([zipSync(Object.fromEntries(names.map((name) => [name, strToU8("<x/>")])))])

/** The container in which Office encrypts a document, with the name of one of its streams. */
function encrypted(stream: string): Blob {
  // The header stays zero after its first eight bytes. The stream name follows with two bytes for
  // each character.
  const header = new Uint8Array(512)
  header.set([0xd0, 0xcf, 0x11, 0xe0, 0xa1, 0xb1, 0x1a, 0xe1])
  return new Blob([header, Uint16Array.from(stream, (char) => char.charCodeAt(0))])
}

const unreadable = /can’t be read/
const picture = draw(3, 2)

// Each row has either `becomes` (type, name, MIME type) or `says`. The text rows that begin with
// "BM", "GIF" or "MZ" look like binary formats at the start, but must stay text. A PNG named
// `plan.jpg` is renamed to `plan.png`, whereas the same bytes named `plan.pdf` are refused. A
// width of 10,000 pixels is still taken and 10,001 is not.
it.each([
  { name: "plan.txt", content: "hello", becomes: ["text", "plan.txt", "text/plain"] },
  { name: "plan", content: "hello", says: /kind that can’t be attached/ },
  { name: "~$plan.docx", content: "hello", says: /kind that can’t be attached/ },
  { name: "plan.pdf", content: picture, says: unreadable },
  { name: "plan.txt", content: picture, says: unreadable },
  { name: "people.csv", content: "BMI,age", becomes: ["spreadsheet", "people.csv", "text/csv"] },
  { name: "links.csv", content: "GIF,8", becomes: ["spreadsheet", "links.csv", "text/csv"] },
  { name: "zones.txt", content: "MZ 1", becomes: ["text", "zones.txt", "text/plain"] },
  { name: "boats.md", content: "The free", becomes: ["text", "boats.md", "text/markdown"] },
  { name: "plan.jpg", content: picture, becomes: ["image", "plan.png", "image/png"] },
  { name: "plan.BMP", content: bitmap(), becomes: ["image", "plan.png", "image/png"] },
  { name: "plan.ico", content: "no picture", says: unreadable },
  { name: "plan.docx", content: office("a"), says: unreadable },
  {
    name: "plan.docx",
    content: office("[Content_Types].xml", "word/document.xml"),
    becomes: ["document", "plan.docx", expect.any(String)]
  },
  {
    name: "plan.docx",
    content: encrypted("DRMEncryptedDataSpace"),
    becomes: ["document", "plan.docx", expect.any(String)]
  },
  { name: "plan.docx", content: encrypted("EncryptedPackage"), says: unreadable },
  { name: "wide.png", content: draw(10_000, 1), becomes: ["image", "wide.png", "image/png"] },
  { name: "wide.png", content: draw(10_001, 1), says: /10,?000 by 10,?000/ },
  { name: "poster.png", content: enlarge(picture), says: /10,?000 by 10,?000/ }
])("takes $name as $becomes, or says $says", async ({ name, content, becomes, says }) => {
  // The file gets no MIME type, so its kind has to come from its name and content.
  const file = new File([await content], name)
  const { accepted, messages } = await checkNewFiles([{ id: "1", file }], [], rules)
  expect(accepted.map(({ type, name, mimeType }) => [type, name, mimeType])).toEqual(
    becomes ? [becomes] : []
  )
  // A file that is taken gives no message, and one that is refused gives exactly one.
  expect(messages).toEqual(says ? [expect.stringMatching(says)] : [])
})

it("says of a file that is gone that it can't be read, and takes the others", async () => {
  const gone = new File(["hello"], "gone.txt")
  // Replaced on this one object only, so reading `gone.txt` fails as it does for a deleted file,
  // while `here.txt` keeps the real method.
  gone.bytes = () => Promise.reject(new DOMException("", "NotFoundError"))
  const files = [gone, new File(["hello"], "here.txt")].map((file, id) => ({ id: `${id}`, file }))
  const { accepted, messages } = await checkNewFiles(files, [], rules)
  expect(accepted.map(({ name }) => name)).toEqual(["here.txt"])
  expect(messages).toEqual([expect.stringContaining("“gone.txt” can’t be read")])
})

const aFile = (name: string, type: FileType) => ({ data: new File(["12345"], name), type })

it("measures each kind by its own limit, which may be reached", async () => {
  const limits = {
    ...FILE_VALIDATION_LIMITS,
    audio: { maxFilesPerMessage: 1, maxSizeBytes: 10 }
  }
  const files = [aFile("a.txt", "text"), aFile("b.mp3", "audio")]
  const extensions = supported.supportedFileExtension
  // Both files have 5 bytes. With 5 as the general limit both pass; with 4 only the text fails,
  // because audio is measured by its own limit of 10. Two errors would mean that audio had used
  // the general one.
  const check = async (maxFileSizeBytes: number) =>
    (await validateFiles(files, extensions, { limits, maxFileSizeBytes })).errors.length
  expect([await check(5), await check(4)]).toEqual([0, 1])
})

const many = (type: FileType, count: number) => Array.from({ length: count }, () => ({ type }))

// Files already in the message count too: 4 + 1 = 5 is allowed, 5 + 1 = 6 is not. With 6 audio
// files present, even adding a text reports audio.
it.each([
  { currentFiles: many("audio", 4), newFileTypes: ["audio"], error: null },
  { currentFiles: many("audio", 5), newFileTypes: ["audio"], error: "audio" },
  { currentFiles: many("audio", 6), newFileTypes: ["text"], error: "audio" }
] as const)(
  "counts $currentFiles.length files and $newFileTypes: $error",
  ({ error, ...files }) => {
    const fileValidationLimits = FILE_VALIDATION_LIMITS
    const countError = validateMaxFileCountPerType({ ...files, fileValidationLimits })
    expect(countError?.fileType ?? null).toBe(error)
  }
)

it("gives up a conversion that takes too long, and goes on with the next", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  const file = new File([], "a.bmp")
  const done: string[] = []
  // This conversion never settles, so only the time limit can end it and let the next one finish.
  const endless = convertConvertibleImageFileOrThrow(file, undefined, () => new Promise(() => {}))
  const next = convertConvertibleImageFileOrThrow(file, undefined, async () => file)
  const outcomes = [
    endless.catch((error: Error) => done.push(error.message)),
    next.then(() => done.push("next"))
  ]
  // The asynchronous variant also lets promise callbacks run, which the second conversion needs in
  // order to follow the first.
  await vi.advanceTimersByTimeAsync(30_000)
  await Promise.all(outcomes)
  expect(done).toEqual(["Image conversion timed out", "next"])
  vi.useRealTimers()
})

it("narrows what a surface takes to the endings that it names", () => {
  const restricted = restrictSupportedFiles(getSupportedFiles({ "audio-allowed": false }), {
    allowedFileExtensions: ["jpg", "mp3"],
    attachmentAcceptsAnyFile: true
  })
  // `mp3` is named but audio is switched off, so it stays out. Naming endings also overrides
  // `attachmentAcceptsAnyFile` and turns conversion off.
  expect(restricted).toEqual({
    supportedFileType: ["image"],
    supportedFileExtension: ["jpg"],
    // Both endings of a JPEG picture have one type.
    supportedFileMime: ["image/jpeg", "image/jpeg"],
    acceptsAnyFile: false,
    acceptsConvertibleImages: false
  })
})

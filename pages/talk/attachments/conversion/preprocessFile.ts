import { encodePng } from "./encodePng.ts"

/** A file as the service can look at it: of a moving picture it sees the first one only. */
export const preprocessFile = async (file: File): Promise<File> =>
  file.type === "image/gif" ? preprocessGIFFile(file) : file

/** The first frame, where it stands on the whole picture. The name stays. */
export async function preprocessGIFFile(file: File): Promise<File> {
  const bitmap = await createImageBitmap(file).catch((cause: unknown) => {
    throw new Error("GIF file contains no frames to process", { cause })
  })
  try {
    return new File([await encodePng(bitmap)], file.name, { type: "image/png" })
  } finally {
    bitmap.close()
  }
}

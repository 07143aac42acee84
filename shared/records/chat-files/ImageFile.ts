/** What models take as a picture. */
const imageTypes: Readonly<Record<string, string>> = {
  png: "image/png",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  gif: "image/gif",
  webp: "image/webp"
}
/** Names that some programs give to the same types. */
const aliases: Readonly<Record<string, string>> = {
  "image/jpg": "image/jpeg",
  "image/pjpeg": "image/jpeg",
  "image/x-png": "image/png"
}
/** Of files whose program knew no better. */
const UNKNOWN_TYPES = new Set(["", "application/octet-stream"])

/** A picture as messages carry it, under the type that models know. */
export interface ImageData {
  readonly type: string
  readonly name: string
  /** Base64. */
  readonly data: string
}

export const ImageFile = {
  /** The type under which a model can look at the file. None for all else, such as drawings. */
  supportedMimeType({
    type,
    name
  }: {
    readonly type: string
    readonly name: string
  }): string | undefined {
    const given = type.split(";")[0]!.trim().toLowerCase()
    if (UNKNOWN_TYPES.has(given)) {
      const extension = /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? ""
      return Object.hasOwn(imageTypes, extension) ? imageTypes[extension] : undefined
    }
    const known = Object.hasOwn(aliases, given) ? aliases[given] : given
    return Object.values(imageTypes).find((supported) => supported === known)
  },

  /** From the Base64 text in which messages carry pictures. */
  fromData({
    type,
    name,
    data
  }: {
    readonly type: string
    readonly name: string
    readonly data: string
  }):
    | { readonly ok: true; readonly value: ImageData }
    | { readonly ok: false; readonly error: Error } {
    const known = ImageFile.supportedMimeType({ type, name })
    if (!known) return { ok: false, error: new Error(`${type || "This file"} is no picture`) }
    // Four letters for three bytes, with marks in the place of missing ones.
    const isWhole = data.length > 0 && data.length % 4 === 0 && /^[A-Za-z0-9+/]*={0,2}$/.test(data)
    return isWhole
      ? { ok: true, value: { type: known, name, data } }
      : { ok: false, error: new Error("The picture's data is damaged") }
  }
}

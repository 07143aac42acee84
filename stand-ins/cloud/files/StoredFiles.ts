import { TRPCError } from "@trpc/server"
import { createHmac, randomBytes, randomUUID, timingSafeEqual } from "node:crypto"
import { FILE_UPLOAD_REJECTED, type FileRejection } from "#shared/records/chat-files/index.ts"
import type {
  FileUploadAnswer,
  FileUploadRequest,
  UploadAttachment,
  UploadPlace
} from "#shared/service/file.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import type { CloudData } from "../base/CloudData.ts"

/** Begins the addresses of the storage. Whoever has a signed one needs nothing else. */
export const storagePath = "/storage"
/** Begins the addresses under which the signed-in people read files, however old these are. */
export const readPath = "/api/file"

const storageOrigin = "https://oska-cloud.localhost"
const signatureLifetimeMs = 15 * 60 * 1000

/** Some names are refused, to see what the app says then. */
const refusedNames: Readonly<Record<string, FileRejection>> = {
  "refused.txt": "unsupported_type",
  "toolarge.bin": "too_large"
}

export interface StoredFile extends Pick<UploadAttachment, "name" | "mimeType" | "size"> {
  readonly bytes: Uint8Array
}

interface AnnouncedFile extends Pick<UploadAttachment, "name" | "mimeType"> {
  /** Without it any size will do. */
  readonly size?: number
}

/** The files that people have attached. A file's place is its owner's id and its own. */
export class StoredFiles {
  readonly #data: CloudData
  readonly #now: () => number
  readonly #key: string

  constructor(data: CloudData, now: () => number) {
    this.#data = data
    this.#now = now
    this.#key = data.read("storage key", randomBytes(32).toString("hex"))
    data.write("storage key", this.#key)
  }

  createUploads(ownerId: string, attachments: readonly UploadAttachment[]): UploadPlace[] {
    for (const { name } of attachments) refuseByName(name)
    return attachments.map((attachment) => {
      const place = `/${ownerId}/${randomUUID()}`
      const { name, mimeType, size } = attachment
      this.#fileAt(place).write("record", { name, mimeType, size })
      return {
        uploadUrl: this.sign("PUT", place),
        headers: { "content-type": mimeType || "application/octet-stream" },
        storageUrl: `${storageOrigin}${storagePath}${place}`,
        previewUrl: `${readPath}${place}`
      }
    })
  }

  /** Places for files of any size, and without a name. */
  uploadFile(
    ownerId: string,
    { count, mimeType, includeReadUrl }: FileUploadRequest
  ): FileUploadAnswer {
    const places = Array.from({ length: count }, () => `/${ownerId}/${randomUUID()}`)
    for (const place of places) {
      this.#fileAt(place).write("record", { name: "", mimeType })
    }
    return {
      uploadURLs: places.map((place) => this.sign("PUT", place)),
      ...(includeReadUrl && { readURLs: places.map((place) => this.sign("GET", place)) }),
      uploadHeaders: { "content-type": mimeType }
    }
  }

  /** An address in the storage that works for this method, and not for long. */
  sign(method: string, place: string): string {
    const expires = String(this.#now() + signatureLifetimeMs)
    const query = new URLSearchParams({
      expires,
      signature: this.#signatureOf(method, place, expires)
    })
    return `${storageOrigin}${storagePath}${place}?${query.toString()}`
  }

  /** The place that a signed address speaks of. Null when it is too old or made by somebody else. */
  verify(method: string, address: string): string | null {
    const { pathname, searchParams } = new URL(address, storageOrigin)
    const place = pathname.slice(storagePath.length)
    const expires = searchParams.get("expires") ?? ""
    const signature = Buffer.from(searchParams.get("signature") ?? "")
    const expected = Buffer.from(this.#signatureOf(method, place, expires))
    const isOurs = signature.length === expected.length && timingSafeEqual(signature, expected)
    return isOurs && Number(expires) > this.#now() ? place : null
  }

  /** False when it is not the file that was announced. */
  put(place: string, bytes: Uint8Array): boolean {
    const file = this.find(place)
    if (!file || (file.size !== undefined && file.size !== bytes.length)) return false
    this.#fileAt(place).writeBytes("bytes", bytes)
    return true
  }

  get(place: string): StoredFile | null {
    const file = this.find(place)
    const bytes = file && this.#fileAt(place).readBytes("bytes")
    return bytes ? { ...file, size: bytes.length, bytes } : null
  }

  remove(place: string): void {
    this.#fileAt(place).clear()
  }

  /** What was announced, whether or not it has come. */
  find(place: string): AnnouncedFile | null {
    return this.#fileAt(place).read<AnnouncedFile | null>("record", null)
  }

  /** With everything else that is kept for its owner. */
  #fileAt(place: string): CloudData {
    const [, ownerId = "", id = ""] = place.split("/")
    return this.#data.within(ownerId).within(`files/${id}`)
  }

  #signatureOf(method: string, place: string, expires: string): string {
    return createHmac("sha256", this.#key).update(`${method} ${place} ${expires}`).digest("hex")
  }
}

function refuseByName(fileName: string): void {
  const rejection = refusedNames[fileName]
  if (!rejection) return
  const cause = new RefusalDetails({ reason: FILE_UPLOAD_REJECTED, rejection, fileName })
  throw new TRPCError({ code: "BAD_REQUEST", cause })
}

/** Where pages read a file that a message names by its address in the storage. */
export function toReadUrl(url: string): string {
  const start = `${storageOrigin}${storagePath}/`
  return url.startsWith(start) ? `${readPath}/${url.slice(start.length)}` : url
}

import { randomUUID } from "node:crypto"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import { MAX_DOCUMENT_PATH_CHARS } from "#shared/records/bots/documentPaths.ts"
import type { CloudData } from "../../base/CloudData.ts"
import { isTextFile } from "./toBody.ts"

type ForYou = BotDocument["forYou"]

/** A text, or the bytes of a file. */
export interface NewDocument {
  readonly path: string
  readonly content: string | Uint8Array
  /** Null for one of which nobody knows when it was written. */
  readonly updatedAt: number | null
  readonly forYou?: ForYou
}

export const folderOfBot = (botId: string): string => `bots/${botId}`

/** Whose folder a path lies in. All else is the chief's. */
export const ownerOf = (path: string): string =>
  /^bots\/([^/]+)(?:\/|$)/.exec(path)?.[1] ?? OSKA_BOT_ID

/** The documents of one person's bots in one workspace. */
export class BotDrive {
  readonly #files: CloudData
  readonly #folders: CloudData
  /** Tells the bot in whose folder something has changed. */
  readonly #onChange: (botId: string) => void

  constructor(data: CloudData, onChange: (botId: string) => void) {
    this.#files = data.within("documents")
    this.#folders = data.within("folders")
    this.#onChange = onChange
  }

  get documents(): readonly BotDocument[] {
    return Object.values(this.#files.all()) as readonly BotDocument[]
  }

  /** Those that somebody has made, and those that documents lie in. */
  get folders(): readonly string[] {
    const made = Object.keys(this.#folders.all())
    return [...new Set([...made, ...this.documents.flatMap(({ path }) => foldersAbove(path))])]
  }

  find(path: string): BotDocument | null {
    return this.#files.read<BotDocument | null>(path, null)
  }

  read(path: string): Uint8Array {
    return this.#files.readBytes(path) ?? new Uint8Array()
  }

  /** Whether a document or a folder has that place. */
  has(path: string): boolean {
    return this.find(path) !== null || this.#isFolder(path)
  }

  write({ path, content, updatedAt, forYou }: NewDocument): BotDocument {
    const bytes = typeof content === "string" ? new TextEncoder().encode(content) : content
    const document: BotDocument = {
      path,
      preview: isTextFile(path) ? previewOf(bytes) : null,
      updatedAt,
      version: randomUUID(),
      forYou: forYou ?? this.find(path)?.forYou ?? null
    }
    this.#files.writeBytes(path, bytes)
    this.#files.write(path, document)
    this.#onChange(ownerOf(path))
    return document
  }

  markForYou(paths: readonly string[], forYou: NonNullable<ForYou>): void {
    for (const path of paths) {
      const document = this.find(path)
      if (document) this.#files.write(path, { ...document, forYou })
    }
    for (const botId of new Set(paths.map(ownerOf))) this.#onChange(botId)
  }

  makeFolder(path: string): void {
    this.#folders.write(path, true)
    this.#onChange(ownerOf(path))
  }

  /** A document, or a folder with all that is in it. */
  move(from: string, to: string): void {
    const movedTo = (path: string): string | null =>
      path === from ? to : path.startsWith(`${from}/`) ? to + path.slice(from.length) : null
    for (const path of Object.keys(this.#folders.all())) {
      const place = movedTo(path)
      if (place === null) continue
      this.#folders.remove(path)
      this.#folders.write(place, true)
    }
    for (const document of this.documents) {
      const path = movedTo(document.path)
      if (path === null) continue
      this.#files.writeBytes(path, this.read(document.path))
      this.#files.write(path, { ...document, path })
      this.#forget(document.path)
    }
    for (const botId of new Set([ownerOf(from), ownerOf(to)])) this.#onChange(botId)
  }

  delete(path: string): void {
    this.#forget(path)
    this.#onChange(ownerOf(path))
  }

  #isFolder(path: string): boolean {
    const below = () => Object.keys(this.#files.within(path).all())
    return this.#folders.read(path, false) || below().length > 0
  }

  #forget(path: string): void {
    this.#files.remove(path)
    this.#files.writeBytes(path, new Uint8Array())
  }
}

function foldersAbove(path: string): readonly string[] {
  const steps = path.split("/").slice(0, -1)
  return steps.map((_, place) => steps.slice(0, place + 1).join("/")).slice(2)
}

/** The first words that are no heading. */
function previewOf(bytes: Uint8Array): string | null {
  const text = new TextDecoder().decode(bytes.subarray(0, MAX_DOCUMENT_PATH_CHARS))
  const lines = text.split("\n").map((line) => line.replaceAll(/[*_`|]/g, "").trim())
  return lines.find((line) => /^[^#\-<]/.test(line))?.slice(0, 160) ?? null
}

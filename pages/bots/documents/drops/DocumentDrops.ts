import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { MAX_UPLOAD_BYTES } from "#shared/service/bots/documents.ts"
import { bytesToBase64 } from "../../../base/desktop-api/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { errorCodeOf, type DadiVudClient } from "../../procedures/index.ts"
import { toFileNameParts } from "../listing/paths.ts"
import { blobOf } from "../open/blobOf.ts"
import { readDroppedTree, type DropEntry, type DroppedFile } from "./DroppedTree.ts"
import { copyNameOf, folderNameError, parentOf, pathIn } from "./names.ts"
import { uploadNotice, type DocumentsNotice, type UploadOutcome } from "./notices.ts"

/** Where something lands, and what people call it. */
export interface TargetFolder {
  readonly path: string
  readonly name: string
}

/** What became of a name: that of a new folder, or another one for a document. */
export type NameResult = "created" | "exists" | "invalid" | "failed"

export interface DropServices {
  readonly documents: DadiVudClient["documents"]
  readonly readListAgain: () => Promise<unknown>
  readonly copyName: (title: string, attempt: number) => string
  /** Drafts and tabs go along with a document that has another place. */
  readonly onMoved: (from: string, to: string) => Promise<unknown>
  /** The list has the copy by then. */
  readonly onCopied: (path: string) => void
}

const UPLOAD_CONCURRENCY = 4
/** Small files are faster than anybody reads, and each word of them costs a drawing. */
const PROGRESS_MS = 100
const COPY_ATTEMPTS = 20

/**
 * Brings files to a bot, and does with its documents what its user wants. It goes on while nobody looks: whoever comes
 * back reads what became of it.
 */
export class DocumentDrops {
  readonly #services: DropServices
  readonly #listeners = new Listeners()
  #notice: DocumentsNotice | null = null
  /** Its user goes to another account or workspace. */
  #isStopped = false
  #uploading: Promise<unknown> = Promise.resolve()
  #lastDrop: Promise<void> = Promise.resolve()
  #waitingDrops = 0
  /** What stayed here of drops whose end nobody was told. */
  readonly #unread: UploadOutcome[] = []

  constructor(services: DropServices) {
    this.#services = services
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getNotice = (): DocumentsNotice | null => this.#notice

  readonly dismissNotice = (): void => this.#tell(null)

  /** Whatever isn't on its way yet stays here: it would go into somebody else's documents. Waits for the rest. */
  async stop(): Promise<void> {
    this.#isStopped = true
    await this.#uploading
  }

  /** Its user has stayed after all. */
  goOn(): void {
    this.#isStopped = false
  }

  /** Takes dropped files and folders: one drop after the other, so that each can be read of. */
  readonly drop = async (entries: readonly DropEntry[], folder: TargetFolder): Promise<void> => {
    if (entries.length === 0) return
    const last = this.#lastDrop
    const { promise, resolve } = Promise.withResolvers<void>()
    this.#lastDrop = promise
    this.#waitingDrops += 1
    await last
    this.#waitingDrops -= 1
    await this.#take(entries, folder).finally(resolve)
  }

  async #take(entries: readonly DropEntry[], folder: TargetFolder): Promise<void> {
    this.#tell({ kind: "reading" })
    const tree = await readDroppedTree(entries)
    if (tree.isOverLimit) {
      const unread = this.#unread.splice(0)
      const missing = [...entries.map(({ name }) => ({ kind: "failed" as const, name })), ...unread]
      const notice = unread.length > 0 ? uploadNotice(missing, folder.name) : null
      this.#tellEnd(notice ?? { kind: "too_many" }, missing)
      return
    }
    const madeFolders: MadeFolders = new Map()
    const uploaded = await this.uploadAll(tree.files, folder, madeFolders)
    // An empty folder is wanted, too.
    const unmade: string[] = []
    for (const path of tree.folders) {
      if (await this.#makeFolder(pathIn(folder.path, path), madeFolders)) continue
      // Files that were to lie in it are missing themselves.
      if (!tree.files.some((file) => file.path.startsWith(`${path}/`))) unmade.push(path)
    }
    const outcomes: readonly UploadOutcome[] = [
      ...uploaded,
      ...unmade.map((name) => ({ kind: "failed" as const, name })),
      ...tree.unreadable.map((name) => ({ kind: "unreadable" as const, name })),
      ...tree.hidden.map((name) => ({ kind: "hidden" as const, name })),
      ...this.#unread.splice(0)
    ]
    this.#tellEnd(
      outcomes.length === 0 && tree.folders.length > 0
        ? { kind: "folder_created", name: tree.folders[0]!, folder: folder.name }
        : uploadNotice(outcomes, folder.name),
      outcomes.filter(({ kind }) => kind !== "uploaded")
    )
    if (tree.folders.length > 0) await this.#services.readListAgain()
  }

  /** Nobody could read it before the next drop begins: that one then names what this one has missed. */
  #tellEnd(notice: DocumentsNotice, missing: readonly UploadOutcome[]): void {
    if (this.#waitingDrops === 0) this.#tell(notice)
    else this.#unread.push(...missing)
  }

  /** What became of each file, in their order. */
  async uploadAll(
    files: readonly DroppedFile[],
    folder: TargetFolder,
    madeFolders: MadeFolders = new Map()
  ): Promise<readonly UploadOutcome[]> {
    if (files.length === 0) return []
    const names = files.map(({ file }) => file.name)
    let done = 0
    let toldAt = -Infinity
    const tellProgress = (): void => {
      const now = performance.now()
      if (now - toldAt < PROGRESS_MS) return
      toldAt = now
      this.#tell({ kind: "uploading", names, done })
    }
    tellProgress()
    const outcomes: UploadOutcome[] = Array.from(names, (name) => ({ kind: "failed", name }))
    const waiting = files.entries()
    const work = async (): Promise<void> => {
      for (const [place, { file, path }] of waiting) {
        if (this.#isStopped) return
        outcomes[place] = await this.uploadOne(file, path, folder.path, madeFolders)
        done += 1
        tellProgress()
      }
    }
    const workers = Array.from({ length: Math.min(UPLOAD_CONCURRENCY, files.length) }, work)
    this.#uploading = Promise.all(workers)
    await this.#uploading
    const paths = files.flatMap(({ path }, place) =>
      outcomes[place]!.kind === "uploaded" ? pathIn(folder.path, path) : []
    )
    if (paths.length > 0 && !this.#isStopped) {
      await this.#services.documents.markForYou.mutate({ paths }).catch(() => {})
    }
    await this.#services.readListAgain()
    return outcomes
  }

  async uploadOne(
    file: File,
    relative: string,
    folder: string,
    madeFolders: MadeFolders
  ): Promise<UploadOutcome> {
    const { name, size } = file
    const path = pathIn(folder, relative)
    if (name.startsWith(".")) return { kind: "hidden", name }
    if (size > MAX_UPLOAD_BYTES) return { kind: "too_large", name }
    if (!isDocumentsPath(path)) return { kind: "failed", name }
    if (this.#isStopped) return { kind: "failed", name }
    let contentBase64: string
    try {
      contentBase64 = bytesToBase64(new Uint8Array(await file.arrayBuffer()))
    } catch {
      return { kind: "unreadable", name }
    }
    try {
      if (relative.includes("/")) await this.#folderOnce(parentOf(path), madeFolders)
      if (this.#isStopped) return { kind: "failed", name }
      const upload = { path, contentBase64, markForYou: false }
      return { kind: (await this.#services.documents.upload.mutate(upload)).kind, name }
    } catch (error) {
      return { kind: isTooLarge(error) ? "too_large" : "failed", name }
    }
  }

  readonly createFolder = async (folder: TargetFolder, name: string): Promise<NameResult> => {
    if (folderNameError(name)) return "invalid"
    const path = pathIn(folder.path, name.trim())
    try {
      const { kind } = await this.#services.documents.makeFolder.mutate({ path })
      await this.#services.readListAgain()
      if (kind === "created") {
        this.#tell({ kind: "folder_created", name: name.trim(), folder: folder.name })
      }
      return kind
    } catch (error) {
      return isBadRequest(error) ? "invalid" : "failed"
    }
  }

  readonly rename = async (path: string, newName: string): Promise<NameResult> => {
    const to = newName.trim()
    if (folderNameError(to)) return "invalid"
    const newPath = pathIn(parentOf(path), to)
    if (newPath === path) return "created"
    const { fileName: name } = toFileNameParts(path)
    try {
      const { kind } = await this.#move(path, newPath)
      if (kind === "exists") return "exists"
      this.#tell(kind === "moved" ? { kind: "renamed", name, to } : { kind: "missing", name })
      return kind === "moved" ? "created" : "failed"
    } catch (error) {
      return isBadRequest(error) ? "invalid" : "failed"
    }
  }

  /** A document or a folder, into another folder. */
  readonly moveInto = async (path: string, folder: TargetFolder): Promise<void> => {
    const { fileName: name } = toFileNameParts(path)
    const to = pathIn(folder.path, name)
    if (to === path) return
    if (`${folder.path}/`.startsWith(`${path}/`)) {
      this.#tell({ kind: "into_itself", name })
      return
    }
    try {
      const { kind } = await this.#move(path, to)
      if (kind === "moved") this.#tell({ kind: "moved" })
      else if (kind === "exists") this.#tell({ kind: "folder_exists", name })
      else this.#tell({ kind: "missing", name })
    } catch {
      this.#tell({ kind: "action_failed", name, action: "move" })
    }
  }

  readonly copy = async (path: string): Promise<void> => {
    const { fileName: name } = toFileNameParts(path)
    const { documents, readListAgain, copyName, onCopied } = this.#services
    try {
      for (let attempt = 1; attempt <= COPY_ATTEMPTS; attempt++) {
        const copy = copyNameOf(name, attempt, copyName)
        const to = pathIn(parentOf(path), copy)
        const { kind } = await documents.copy.mutate({ from: path, to })
        if (kind === "exists") continue
        this.#tell(kind === "copied" ? { kind, name, copy } : { kind: "missing", name })
        await readListAgain()
        if (kind === "copied") onCopied(to)
        return
      }
    } catch {
      // It is told below.
    }
    this.#tell({ kind: "action_failed", name, action: "copy" })
  }

  readonly delete = async (path: string): Promise<void> => {
    const { fileName: name } = toFileNameParts(path)
    try {
      const { kind } = await this.#services.documents.delete.mutate({ path })
      this.#tell({ kind, name })
    } catch {
      this.#tell({ kind: "action_failed", name, action: "delete" })
    }
    await this.#services.readListAgain()
  }

  /** Saves it on this machine. */
  readonly download = async (path: string): Promise<void> => {
    const { fileName: name } = toFileNameParts(path)
    try {
      const answer = await this.#services.documents.read.query({ path })
      if (answer.kind === "missing") {
        this.#tell({ kind: "missing", name })
        return
      }
      const blob = blobOf(answer.body)
      if (blob) {
        downloadBlobFile({ blob, filename: name })
        return
      }
    } catch {
      // It is told below.
    }
    this.#tell({ kind: "action_failed", name, action: "download" })
  }

  async #move(from: string, to: string) {
    const answer = await this.#services.documents.move.mutate({ from, to })
    if (answer.kind === "moved") await this.#services.onMoved(from, to)
    await this.#services.readListAgain()
    return answer
  }

  async #makeFolder(path: string, madeFolders: MadeFolders): Promise<boolean> {
    if (this.#isStopped) return false
    try {
      await this.#folderOnce(path, madeFolders)
      return true
    } catch {
      return false
    }
  }

  /** Files that wait for the same folder make it once. */
  #folderOnce(path: string, madeFolders: MadeFolders): Promise<unknown> {
    const known = madeFolders.get(path)
    if (known) return known
    const made = this.#services.documents.makeFolder.mutate({ path })
    madeFolders.set(path, made)
    // One lost answer must not keep all that is in it from the bot.
    made.catch(() => madeFolders.delete(path))
    return made
  }

  #tell(notice: DocumentsNotice | null): void {
    this.#notice = notice
    this.#listeners.tell()
  }
}

/** Folders that were made during one drop, by path. */
export type MadeFolders = Map<string, Promise<unknown>>

const isTooLarge = (error: unknown): boolean =>
  errorCodeOf(error) === "PAYLOAD_TOO_LARGE" || getErrorHttpStatus(error) === 413

const isBadRequest = (error: unknown): boolean => errorCodeOf(error) === "BAD_REQUEST"

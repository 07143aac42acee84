import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import { formatAge, type DatesCopy } from "../../../parts/schedules/index.ts"
import { byFolder } from "./byFolder.ts"
import {
  folderKeyOf,
  folderPathOf,
  kivetNameFromId,
  otherKivetIdOf,
  PROJECTS_FOLDER,
  toFileNameParts,
  type FileNameParts,
  type FolderStep,
  type Place
} from "./paths.ts"
import type { DocumentsCopy } from "./useDocumentsCopy.ts"

/** Another bot, whose document is listed here. */
export interface OtherKivet {
  readonly botId: string
  readonly name: string
}

/** A document in a list. */
export interface RowView extends Omit<FileNameParts, "folder"> {
  readonly path: string
  readonly preview: string | null
  readonly freshness: "new" | "changed" | "seen"
  /** Short. Null where nobody knows it. */
  readonly age: string | null
  /** The second line. */
  readonly meta: string
  readonly folder: string | null
  readonly isForYou: boolean
  readonly kivet: OtherKivet | null
  /** Milliseconds since the epoch, 0 for never. */
  readonly activityAt: number
  readonly version: string
}

/** Of a document whose versions nobody counts. */
export const UNDATED_VERSION = ""

/** `seenVersion` is the one that the user has read, or null. */
export function toRowView(
  document: BotDocument,
  seenVersion: string | null,
  now: number,
  place: Place,
  copy: DocumentsCopy,
  dates: DatesCopy
): RowView {
  const { path, preview, updatedAt, version, forYou } = document
  const { fileName, title, extension } = toFileNameParts(path)
  return {
    path,
    title,
    fileName,
    extension,
    preview,
    freshness: toFreshness(document, seenVersion),
    age: updatedAt === null ? null : formatAge(updatedAt, now, dates),
    meta: rowMeta(document, place, copy),
    folder: folderLabelOf(path, place),
    isForYou: forYou !== null,
    kivet: place.scope.kind === "all" ? otherKivetOf(path, place) : null,
    activityAt: Math.max(updatedAt ?? 0, forYou?.sharedAt ?? 0),
    version
  }
}

/** Of documents that differ in nothing but their endings, each shows its own. Tells which ones do so. */
export function findTwins(documents: readonly BotDocument[]): (path: string) => boolean {
  const names = new Set<string>()
  const twins = new Set<string>()
  for (const { path } of documents) {
    const name = withoutEnding(path)
    if (names.has(name)) twins.add(name)
    else names.add(name)
  }
  return (path) => twins.size > 0 && twins.has(withoutEnding(path))
}

function withoutEnding(path: string): string {
  const dot = path.lastIndexOf(".")
  return dot > path.lastIndexOf("/") + 1 ? path.slice(0, dot) : path
}

function toFreshness(
  { version, updatedAt, forYou }: BotDocument,
  seenVersion: string | null
): RowView["freshness"] {
  if (seenVersion !== null) return isSameVersion(version, seenVersion) ? "seen" : "changed"
  if (forYou?.from !== "you") return "new"
  // Whoever has put it there knows it, until somebody writes in it.
  return (updatedAt ?? 0) <= forYou.sharedAt ? "seen" : "changed"
}

const isSameVersion = (one: string, other: string): boolean =>
  one === other || one === UNDATED_VERSION || other === UNDATED_VERSION

function otherKivetOf(path: string, place: Place): OtherKivet | null {
  const botId = otherKivetIdOf(path, place)
  return botId === null ? null : { botId, name: place.kivetNames.get(botId) ?? "" }
}

/** Of the folder in which a document lies. Null at the top. */
export function folderLabelOf(path: string, place: Place): string | null {
  const { folder } = toFileNameParts(path)
  if (folder === null) return null
  const ofProject = projectFolderLabelOf(folder, place)
  if (ofProject !== null) return ofProject
  const steps =
    folderPathOf(folder, place) ??
    folder.split("/").map((name): FolderStep => ({ kind: "folder", name }))
  const names = steps.map((step) =>
    step.kind === "folder" ? step.name : (place.kivetNames.get(step.botId) ?? "")
  )
  return names.length === 0 ? null : names.join("/")
}

/** What people know of it is the project, not where all projects lie. */
function projectFolderLabelOf(folder: string, { projectNames }: Place): string | null {
  if (!folder.startsWith(`${PROJECTS_FOLDER}/`)) return null
  const [shortId = "", ...below] = folder.slice(PROJECTS_FOLDER.length + 1).split("/")
  return [projectNames.get(shortId) ?? shortId, ...below].join("/")
}

/** Who has put it there for the user, or else where it lies. */
export function rowMeta(document: BotDocument, place: Place, copy: DocumentsCopy): string {
  const { path, forYou } = document
  if (!forYou) return placeOf(path, place, copy)
  if (forYou.from === "you") return copy.addedByYou
  const name = forYou.by ?? place.ownerName
  return forYou.note ? copy.botNote(name, forYou.note) : copy.sharedBy(name)
}

export function placeOf(path: string, place: Place, copy: DocumentsCopy): string {
  if (path.startsWith(place.defaultFolder)) {
    const { folder } = toFileNameParts(path.slice(place.defaultFolder.length))
    return folder === null ? copy.topFolder : copy.inFolder(folder)
  }
  const botId = otherKivetIdOf(path, place)
  if (botId !== null) {
    const name = place.kivetNames.get(botId) ?? unnamedKivetFolderName(botId, place, copy)
    return copy.inBotFolder(name)
  }
  const { folder } = toFileNameParts(path)
  return folder === null
    ? copy.topFolder
    : copy.inFolder(projectFolderLabelOf(folder, place) ?? folder)
}

/** What a bot's folder is called whose name no list has. */
export function unnamedKivetFolderName(botId: string, place: Place, copy: DocumentsCopy): string {
  if (place.unavailableKivets.has(botId)) return copy.anotherKivet
  const ended = place.endedKivets.get(botId)
  if (ended) return copy.endedKivet(ended.name, ended.endedFor)
  const name = kivetNameFromId(botId)
  if (name === null) return copy.anotherKivet
  return place.kivetNamesKnown ? copy.goneKivet(name) : name
}

/** The documents of a bot, or of all. */
export interface DocumentListing {
  readonly scope: Place["scope"]
  readonly forYou: readonly BotDocument[]
  readonly others: readonly BotDocument[]
}

/** What a list tells of one document. */
export type ListedDocument =
  | { readonly kind: "unknown" }
  | { readonly kind: "gone" }
  | { readonly kind: "listed"; readonly version: string }

export function toListedDocument(
  listing: DocumentListing | null | undefined,
  path: string
): ListedDocument {
  if (!listing) return { kind: "unknown" }
  const { scope, forYou, others } = listing
  if (scope.kind === "kivet" && !path.startsWith(scope.folder)) return { kind: "unknown" }
  const document = [...forYou, ...others].find((known) => known.path === path)
  return document ? { kind: "listed", version: document.version } : { kind: "gone" }
}

/** What has become of a document while it was shown. */
export function toDocumentChange(
  listed: ListedDocument,
  shownVersion: string
): "none" | "gone" | "changed" {
  if (listed.kind !== "listed") return listed.kind === "gone" ? "gone" : "none"
  return isSameVersion(listed.version, shownVersion) ? "none" : "changed"
}

export interface OpenFolder {
  readonly path: readonly FolderStep[]
  readonly place: Pick<Place, "scope" | "defaultFolder">
}

/** The documents of a tab, and only those in the open folder. */
export function tabRowsOf(
  { forYou, others }: DocumentListing,
  tab: "for_you" | "all",
  open: OpenFolder | null
): readonly BotDocument[] {
  const rows = tab === "for_you" ? forYou : [...forYou, ...others]
  return open ? filesUnder(rows, open) : rows
}

const filesUnder = (
  documents: readonly BotDocument[],
  { path, place }: OpenFolder
): readonly BotDocument[] => {
  const key = folderKeyOf(path)
  const isUnder = byFolder((folder) => {
    const steps = folderPathOf(folder, place)
    return steps !== null && folderKeyOf(steps.slice(0, path.length)) === key
  })
  return documents.filter((document) => isUnder(document.path))
}

/** The pieces of a file's name that every view of files shows. */
export interface FileNameParts {
  readonly fileName: string
  readonly title: string
  /** In lower case; empty for a name without one. */
  readonly extension: string
  readonly folder: string | null
}

export function toFileNameParts(path: string): FileNameParts {
  const slash = path.lastIndexOf("/")
  const fileName = path.slice(slash + 1)
  // A name that only begins with a dot has no extension.
  const dot = fileName.lastIndexOf(".")
  return {
    fileName,
    title: dot > 0 ? fileName.slice(0, dot) : fileName,
    extension: dot > 0 ? fileName.slice(dot + 1).toLowerCase() : "",
    folder: slash > 0 ? path.slice(0, slash) : null
  }
}

/** Below it lie the folders of projects, by their short ids. */
export const PROJECTS_FOLDER = "projects"
/** As the service forms them. */
const BOT_ID = /^[a-z0-9]+(?:-[a-z0-9]+)*$/
/** What the service adds to a bot's name to make its id. */
const BOT_ID_SUFFIX = /^[0-9a-f]{6}$/
const BOT_FOLDER = /^bots\/([^/]+)\//

/** The bot in whose folder something lies. */
export const ownerIdOf = (path: string): string | undefined => BOT_FOLDER.exec(path)?.[1]

/** One step on the way to a folder: by its name, or into another bot's. */
export type FolderStep =
  | { readonly kind: "folder"; readonly name: string }
  | { readonly kind: "kivet"; readonly botId: string }

/** Whose documents are looked at, and what is known of the others. */
export interface Place {
  /** All bots' folders, or one bot's alone. */
  readonly scope: { readonly kind: "all" } | { readonly kind: "kivet"; readonly folder: string }
  /** Of the place's own bot, with "/" at its end. */
  readonly defaultFolder: string
  readonly ownerName: string
  readonly kivetNames: ReadonlyMap<string, string>
  readonly kivetNamesKnown: boolean
  readonly unavailableKivets: ReadonlySet<string>
  /** By the short ids that their folders have. */
  readonly projectNames: ReadonlyMap<string, string>
  readonly endedKivets: ReadonlyMap<
    string,
    { readonly name: string; readonly endedFor: string | null }
  >
}

const stepsIn = (folder: string): string[] => folder.split("/").filter((step) => step !== "")

/** How a folder is reached from there. Null for one above it, which isn't shown. */
export function folderPathOf(
  folder: string,
  { scope, defaultFolder }: Pick<Place, "scope" | "defaultFolder">
): readonly FolderStep[] | null {
  const steps = stepsIn(folder)
  const own = stepsIn(defaultFolder)
  const shared = own.findIndex((step, place) => steps[place] !== step)
  // A folder of its own that is called like the one of all projects stands below the bot's name.
  const isMistakable = scope.kind === "all" && steps[own.length] === PROJECTS_FOLDER
  if (shared === -1 && !isMistakable) return toNamed(steps.slice(own.length))
  if (shared >= steps.length) return null
  const [first, botId] = steps
  if (scope.kind === "all" && first === "bots" && botId !== undefined && BOT_ID.test(botId)) {
    return [{ kind: "kivet", botId }, ...toNamed(steps.slice(2))]
  }
  return toNamed(steps)
}

const toNamed = (steps: readonly string[]): FolderStep[] =>
  steps.map((name) => ({ kind: "folder", name }))

/** Two folders have the same one only when they are the same. */
export const folderKeyOf = (path: readonly FolderStep[]): string =>
  path.map((step) => (step.kind === "folder" ? `/${step.name}` : `//${step.botId}`)).join("")

/** The short id of the project whose folder this is. */
export function projectOfPath(folder: string): string | null {
  const [first, shortId, ...below] = stepsIn(folder)
  return first === PROJECTS_FOLDER && shortId !== undefined && below.length === 0 ? shortId : null
}

export function projectFoldersOf(
  folders: readonly string[],
  place: Pick<Place, "scope" | "defaultFolder">
) {
  const projects = new Map<string, string>()
  const holders = new Set<string>()
  for (const folder of folders) {
    const shortId = projectOfPath(folder)
    const path = shortId === null ? null : folderPathOf(`${PROJECTS_FOLDER}/${shortId}`, place)
    if (shortId === null || !path) continue
    projects.set(folderKeyOf(path), shortId)
    holders.add(folderKeyOf(path.slice(0, -1)))
  }
  return { projects, holders }
}

/** A folder with those in it. */
export interface FolderNode {
  readonly key: string
  readonly path: readonly FolderStep[]
  readonly folders: readonly FolderNode[]
}

type Nested<Folder> = Omit<FolderNode, "folders"> & { readonly folders: readonly Folder[] }

/** The deepest folder on that way which is there, and all that were passed. */
export function findFolder<Folder extends Nested<Folder>>(
  root: Folder,
  path: readonly FolderStep[]
): { readonly folder: Folder; readonly trail: readonly Folder[] } {
  let folder = root
  const trail: Folder[] = []
  for (const step of path) {
    const key = folderKeyOf([...folder.path, step])
    const next = folder.folders.find((child) => child.key === key)
    if (!next) break
    trail.push(next)
    folder = next
  }
  return { folder, trail }
}

/** What can be told of a bot that no list has any more. */
export function kivetNameFromId(botId: string): string | null {
  const pieces = botId.split("-").filter((piece) => piece !== "")
  if (pieces.length > 1 && BOT_ID_SUFFIX.test(pieces.at(-1)!)) pieces.pop()
  const name = pieces.join(" ")
  return name === "" ? null : name[0]!.toUpperCase() + name.slice(1)
}

/** Whose folder a document lies in, where that isn't the place's own bot. */
export function otherKivetIdOf(
  path: string,
  { defaultFolder }: Pick<Place, "defaultFolder">
): string | null {
  const botId = ownerIdOf(path)
  return botId === undefined || botId === ownerIdOf(defaultFolder) ? null : botId
}

/** Bots whose folders are shown, and whose names are yet to be asked for. */
export function unnamedKivetIdsOf(paths: readonly string[], place: Place): readonly string[] {
  if (place.scope.kind !== "all") return []
  const own = ownerIdOf(place.defaultFolder)
  const ids = new Set(paths.flatMap((path) => ownerIdOf(`${path}/`) ?? []))
  return [...ids].filter((id) => id !== own && !place.kivetNames.has(id)).toSorted()
}

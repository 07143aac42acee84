import type { DocumentListAnswer } from "#shared/service/bots/documents.ts"
import { parentOf } from "../drops/names.ts"
import {
  folderKeyOf,
  folderPathOf,
  projectFoldersOf,
  type FolderNode,
  type FolderStep,
  type Place
} from "./paths.ts"
import { unnamedKivetFolderName } from "./rows.ts"
import type { DocumentsCopy } from "./useDocumentsCopy.ts"

/** A folder as the list shows it. */
export interface Folder extends FolderNode {
  readonly name: string
  readonly folders: readonly Folder[]
  /** Where it lies with the service. */
  readonly location: string
  /** Of another bot, whose own folder it is. */
  readonly kivetId: string | null
  /** The short id of the project whose folder it is. */
  readonly project: string | null
  readonly holdsProjects: boolean
}

interface Draft {
  readonly path: readonly FolderStep[]
  readonly location: string
  readonly folders: Map<string, Draft>
}

/** All folders of a list, the empty ones too, below the one at the top. */
export function toFolderTree(
  listing: Pick<DocumentListAnswer, "folders" | "forYou" | "others">,
  place: Place,
  title: string,
  copy: DocumentsCopy
): Folder {
  const locations = new Set(listing.folders)
  for (const { path } of [...listing.forYou, ...listing.others]) {
    const folder = parentOf(path)
    if (folder !== "") locations.add(folder)
  }
  const root: Draft = { path: [], location: place.defaultFolder.slice(0, -1), folders: new Map() }
  for (const location of locations) addFolder(root, location, place)
  // A project may have nothing but folders in its own.
  const tops = Array.from(locations, (location) => location.split("/").slice(0, 2).join("/"))
  const { projects, holders } = projectFoldersOf(tops, place)
  const nameOf = (
    step: FolderStep | undefined,
    { project, holdsProjects }: Pick<Folder, "project" | "holdsProjects">
  ): string => {
    if (!step) return title
    if (step.kind === "kivet") {
      const { botId } = step
      return place.kivetNames.get(botId) ?? unnamedKivetFolderName(botId, place, copy)
    }
    if (holdsProjects) return copy.projects
    return place.projectNames.get(project ?? "") ?? step.name
  }
  const toFolder = (draft: Draft): Folder => {
    const key = folderKeyOf(draft.path)
    const last = draft.path.at(-1)
    const kivetId = last?.kind === "kivet" ? last.botId : null
    const owner = { project: projects.get(key) ?? null, holdsProjects: holders.has(key) }
    return {
      key,
      path: draft.path,
      location: draft.location,
      kivetId,
      ...owner,
      name: nameOf(last, owner),
      folders: [...draft.folders.values()]
        .map(toFolder)
        .toSorted((one, other) => one.name.localeCompare(other.name, undefined, { numeric: true }))
    }
  }
  return toFolder(root)
}

/** The way to a folder that is listed. Null for whatever else has that path. */
export function findFolderPath(
  { folders, forYou, others }: Pick<DocumentListAnswer, "folders" | "forYou" | "others">,
  place: Place,
  path: string
): readonly FolderStep[] | null {
  const isFolder =
    `${path}/` === place.defaultFolder ||
    folders.includes(path) ||
    [...forYou, ...others].some((document) => document.path.startsWith(`${path}/`))
  return isFolder ? folderPathOf(path, place) : null
}

/** With all folders on the way to it. */
function addFolder(root: Draft, location: string, place: Place): void {
  const path = folderPathOf(location, place)
  if (!path) return
  // The steps that aren't shown lie above the first one that is.
  const steps = location.split("/")
  let folder = root
  for (const [depth, step] of path.entries()) {
    const key = folderKeyOf([step])
    const known = folder.folders.get(key)
    if (known) {
      folder = known
      continue
    }
    const own = steps.slice(0, steps.length - (path.length - depth - 1)).join("/")
    const next = { path: path.slice(0, depth + 1), location: own, folders: new Map() }
    folder.folders.set(key, next)
    folder = next
  }
}

/*
 * Turns a flat list of files into the nested, sorted nodes that the tree shows. Files and then
 * empty directories are first entered into maps by name, which merges shared parents and finds
 * repeats. A recursive pass then copies each map level into a sorted list of children. The maps
 * stay inside, and callers get the finished nodes alone.
 */
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { EditorFile } from "../EditorFile.ts"
import { joinPath } from "../paths/relativePaths.ts"
import { validateDirectoryEditorPath } from "../paths/validateDirectoryEditorPath.ts"

interface TreeNodeBase {
  readonly path: string
  readonly name: string
  /** 0 at the top. */
  readonly depth: number
}

export interface DirectoryTreeNode<File extends EditorFile = EditorFile> extends TreeNodeBase {
  readonly type: "directory"
  readonly children: readonly EditorTreeNode<File>[]
}

export interface FileTreeNode<File extends EditorFile = EditorFile> extends TreeNodeBase {
  readonly type: "file"
  readonly file: File
}

export type EditorTreeNode<File extends EditorFile = EditorFile> =
  | DirectoryTreeNode<File>
  | FileTreeNode<File>

export interface DirectoryEditorTreeOptions {
  /** Directories that hold no file yet. */
  readonly ephemeralDirectoryPaths?: readonly string[] | undefined
  /** Shown first, in this order. */
  readonly pinnedPaths?: readonly string[] | undefined
}

interface Directory<File extends EditorFile> extends TreeNodeBase {
  readonly directories: Map<string, Directory<File>>
  readonly files: Map<string, FileTreeNode<File>>
}

/** Paths that no file can have are tolerated: what is wrong in them is left out. */
export function buildDirectoryEditorFileTree<File extends EditorFile>(
  files: readonly File[],
  { ephemeralDirectoryPaths = [], pinnedPaths = [] }: DirectoryEditorTreeOptions = {}
): EditorTreeNode<File>[] {
  // Depth -1 puts the direct children of the root at depth 0. The root itself never becomes a
  // node.
  const root = createDirectory<File>("", "", -1)
  for (const file of files) {
    const name = nameOfPath(file.path)
    // A path such as "a/" ends in no name and is skipped before its directories are opened.
    if (!name) continue
    const directory = openDirectory(root, file.path.split("/").slice(0, -1))
    // The first file at a place wins, and later ones are dropped.
    if (directory.files.has(name)) continue
    // The node keeps the path as the host wrote it, so "a/../c.md" is listed in "a" under its full
    // original path.
    const { path } = file
    directory.files.set(name, { type: "file", path, name, depth: directory.depth + 1, file })
  }
  for (const path of ephemeralDirectoryPaths) {
    // Here the whole path must be valid: "a//b" adds nothing, not even "a".
    if (validateDirectoryEditorPath(path).isValid) openDirectory(root, path.split("/"))
  }
  return sortChildren(root, new Map(pinnedPaths.map((path, place) => [path, place])))
}

const createDirectory = <File extends EditorFile>(
  path: string,
  name: string,
  depth: number
): Directory<File> => ({ path, name, depth, directories: new Map(), files: new Map() })

function openDirectory<File extends EditorFile>(
  root: Directory<File>,
  names: readonly string[]
): Directory<File> {
  let directory = root
  for (const name of names) {
    // A bad name is passed over and the walk goes on from the directory reached so far.
    if (!validateDirectoryEditorPath(name).isValid) continue
    let child = directory.directories.get(name)
    if (!child) {
      child = createDirectory(joinPath(directory.path, name), name, directory.depth + 1)
      directory.directories.set(name, child)
    }
    directory = child
  }
  return directory
}

function sortChildren<File extends EditorFile>(
  { directories, files }: Directory<File>,
  pinnedPlaces: ReadonlyMap<string, number>
): EditorTreeNode<File>[] {
  const nodes: EditorTreeNode<File>[] = []
  for (const directory of directories.values()) {
    const { path, name, depth } = directory
    const children = sortChildren(directory, pinnedPlaces)
    nodes.push({ type: "directory", path, name, depth, children })
  }
  nodes.push(...files.values())
  // The sort is stable, so names that differ only in case keep the order in which they came in.
  return nodes.toSorted((a, b) => compareTreeNodes(a, b, pinnedPlaces))
}

const names = new Intl.Collator(undefined, { sensitivity: "base" })

function compareTreeNodes(
  a: EditorTreeNode,
  b: EditorTreeNode,
  pinnedPlaces: ReadonlyMap<string, number>
): number {
  // Entries that are not pinned share the place Infinity, which puts them after pinned ones and
  // leaves their order to type and name.
  const placeOfA = pinnedPlaces.get(a.path) ?? Infinity
  const placeOfB = pinnedPlaces.get(b.path) ?? Infinity
  if (placeOfA !== placeOfB) return placeOfA < placeOfB ? -1 : 1
  if (a.type !== b.type) return a.type === "directory" ? -1 : 1
  return names.compare(a.name, b.name)
}

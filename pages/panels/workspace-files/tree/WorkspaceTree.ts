import { useSyncExternalStore } from "react"
import {
  updateFilesViewState,
  type FilesViewState,
  type FilesViewUpdate,
  type FolderListing
} from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { foldersAbove } from "#shared/helpers/values/foldersAbove.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { FilesRuntime } from "../FilesRuntime.ts"
import type { FilesSearch } from "../search/parseFilesSearch.ts"
import { isKnownMissing, type Listings } from "./listings.ts"

/** The search box over the tree. */
export interface TreeSearch {
  readonly text: string
  /** What is searched for: the text of a moment ago. */
  readonly request: FilesSearch
  /** What the tree shows once the search is over: null before the first one. */
  readonly after: {
    readonly picked: string | undefined
    readonly revealedBefore: string | undefined
  } | null
}

type FolderTrouble = "gone" | "truncated" | "unreadable"

export interface WorkspaceTreeSnapshot {
  readonly search: TreeSearch
  readonly view: FilesViewState
  readonly listings: Listings
  /** Open folders of which not all can be shown, and why. */
  readonly incomplete: ReadonlyMap<string, FolderTrouble>
  /** The workspace's own folder has been read, or cannot be. */
  readonly isLoaded: boolean
}

interface FollowedFolder {
  readonly store: SubscriptionStore<FolderListing>
  readonly stop: () => void
}

/**
 * The tree of one workspace, for all tabs that show it. It follows the folders that are open while one of
 * those tabs can be seen. The main process keeps how the tree looks; while the page is open, the page knows
 * better.
 */
export class WorkspaceTree {
  readonly #rpc: FilesRuntime
  readonly #workspaceKey: string
  readonly #listeners = new Listeners()
  readonly #folders = new Map<string, FollowedFolder>()
  #followers = 0
  #snapshot: WorkspaceTreeSnapshot

  constructor(rpc: FilesRuntime, workspaceKey: string, view: FilesViewState) {
    this.#rpc = rpc
    this.#workspaceKey = workspaceKey
    const search: TreeSearch = { text: "", request: { _tag: "None" }, after: null }
    this.#snapshot = { view, search, listings: new Map(), incomplete: new Map(), isLoaded: false }
  }

  readonly getSnapshot = (): WorkspaceTreeSnapshot => this.#snapshot

  readonly subscribe = this.#listeners.subscribe

  /** For a tab that can be seen, until the returned function is called. */
  readonly follow = (): (() => void) => {
    this.#followers += 1
    this.#followFolders()
    return () => {
      this.#followers -= 1
      this.#followFolders()
    }
  }

  readonly change = (update: FilesViewUpdate): void => {
    const view = updateFilesViewState(this.#snapshot.view, update)
    if (view === this.#snapshot.view) return
    this.#set({ view })
    this.#followFolders()
    // What is not kept is how a tree looks: nobody has to hear of it.
    this.#rpc
      .command("UpdateViewState", { workspaceKey: this.#workspaceKey, update })
      .catch(() => {})
  }

  /** A result may open in another tab: the search goes on there. */
  readonly changeSearch = (change: Partial<TreeSearch>): void =>
    this.#set({ search: { ...this.#snapshot.search, ...change } })

  /** Opens the folders above a path. */
  readonly openFoldersAbove = (path: string): void => {
    const { expandedPaths } = this.#snapshot.view
    for (const folder of foldersAbove(path)) {
      if (expandedPaths.includes(folder)) continue
      this.change({ _tag: "SetFolderExpansion", path: folder, expanded: true })
    }
  }

  #followFolders(): void {
    const wanted = this.#followers > 0 ? this.#foldersInSight() : new Set<string>()
    for (const [path, { stop }] of this.#folders) {
      if (wanted.has(path)) continue
      stop()
      this.#folders.delete(path)
    }
    for (const path of wanted) if (!this.#folders.has(path)) this.#followFolder(path)
  }

  /** Open folders, and all above them are open, too. */
  #foldersInSight(): ReadonlySet<string> {
    const expanded = new Set(this.#snapshot.view.expandedPaths)
    const inSight = [...expanded].filter((path) =>
      foldersAbove(path).every((folder) => expanded.has(folder))
    )
    return new Set([".", ...inSight])
  }

  #followFolder(path: string): void {
    const store = this.#rpc.subscription("Folder", { workspaceKey: this.#workspaceKey, path })
    const stop = store.subscribe(() => this.#takeListing(path, store))
    this.#folders.set(path, { store, stop })
  }

  #takeListing(path: string, store: SubscriptionStore<FolderListing>): void {
    const snapshot = store.getSnapshot()
    if (snapshot.status === "loading" || this.#folders.get(path)?.store !== store) return
    const { listings, incomplete } = this.#snapshot
    const isReady = snapshot.status === "ready"
    const entries = isReady ? snapshot.value.entries : []
    const trouble = isReady ? troubleOf(snapshot.value) : "unreadable"
    const isKnown = listings.get(path) === entries || (!isReady && listings.get(path)?.length === 0)
    if (isKnown && incomplete.get(path) === trouble) return
    const nextIncomplete = new Map(incomplete)
    if (trouble) nextIncomplete.set(path, trouble)
    else nextIncomplete.delete(path)
    this.#set({
      listings: new Map(listings).set(path, entries),
      incomplete: nextIncomplete,
      isLoaded: this.#snapshot.isLoaded || path === "."
    })
    this.#retryFoldersIn(path)
  }

  /** A folder that was missing may be there now, as after a build. */
  #retryFoldersIn(parent: string): void {
    for (const [path, { store, stop }] of this.#folders) {
      if ((foldersAbove(path).at(-1) ?? ".") !== parent || path === parent) continue
      if (store.getSnapshot().status !== "failed") continue
      if (isKnownMissing(path, this.#snapshot.listings)) continue
      stop()
      this.#folders.delete(path)
    }
    this.#followFolders()
  }

  #set(change: Partial<WorkspaceTreeSnapshot>): void {
    this.#snapshot = { ...this.#snapshot, ...change }
    this.#listeners.tell()
  }
}

function troubleOf({ isGone, isTruncated }: FolderListing): FolderTrouble | undefined {
  if (isGone) return "gone"
  return isTruncated ? "truncated" : undefined
}

export const useWorkspaceTree = ({
  subscribe,
  getSnapshot
}: WorkspaceTree): WorkspaceTreeSnapshot => useSyncExternalStore(subscribe, getSnapshot)

const trees = new WeakMap<FilesRuntime, Map<string, WorkspaceTree>>()

/** The same for all tabs of a session. `view` is how the tree was left the last time. */
export function getWorkspaceTree(
  rpc: FilesRuntime,
  workspaceKey: string,
  view: FilesViewState
): WorkspaceTree {
  const known = trees.get(rpc) ?? new Map<string, WorkspaceTree>()
  trees.set(rpc, known)
  const tree = known.get(workspaceKey) ?? new WorkspaceTree(rpc, workspaceKey, view)
  known.set(workspaceKey, tree)
  return tree
}

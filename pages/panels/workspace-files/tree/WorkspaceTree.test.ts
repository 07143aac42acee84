/*
 * Tests which folders a WorkspaceTree subscribes to and what its snapshot then holds, against a
 * runtime kept in memory. That runtime records the followed paths and the updates sent, and lets a
 * test replace a listing and wake its listener. Listeners are first called in a microtask, so the
 * tests wait for a resolved promise before they look at listings.
 */
import { expect, it } from "vitest"
import { createFilesViewState, type FolderListing } from "#shared/desktop/modules/index.ts"
import type { FilesRuntime } from "../FilesRuntime.ts"
import { WorkspaceTree } from "./WorkspaceTree.ts"

/**
 * Every entry is a folder, and its name is the full path.
 */
const listing = (...paths: string[]): FolderListing => ({
  isTruncated: false,
  entries: paths.map((path) => ({ name: path, path, kind: "directory" }))
})

/** A main process that knows some folders, and tells which of them are followed. */
function aRuntime(folders: Record<string, FolderListing>) {
  const followed: string[] = []
  const listeners = new Map<string, () => void>()
  const sent: unknown[] = []
  const runtime = {
    async command(_tag: string, { update }: { update: unknown }) {
      sent.push(update)
      return { ok: true }
    },
    subscription(_tag: string, { path }: { path: string }) {
      // What has failed once stays so: whoever wants to know asks again.
      const hasFailed = !(path in folders)
      // The value is read at each call, so a ready subscription sees what change has put in. The
      // failure was settled when the subscription was made.
      return {
        getSnapshot: () =>
          hasFailed ? { status: "failed" } : { status: "ready", value: folders[path] },
        subscribe(listener: () => void) {
          followed.push(path)
          listeners.set(path, listener)
          queueMicrotask(listener)
          return () => followed.splice(followed.indexOf(path), 1)
        }
      }
    }
  }
  // Wakes the latest listener for the path, if there has been one.
  const change = (path: string, listing: FolderListing) => {
    folders[path] = listing
    listeners.get(path)?.()
  }
  // The cast is needed as the object has just the two methods that the tree calls here.
  return { followed, sent, change, rpc: runtime as unknown as FilesRuntime }
}

it("finds what is in an open folder that was missing at first", async () => {
  const { change, rpc } = aRuntime({ ".": listing("src") })
  const tree = new WorkspaceTree(rpc, "/work", {
    ...createFilesViewState(),
    expandedPaths: ["out"]
  })
  tree.follow()
  await Promise.resolve()
  // A missing folder has an empty listing, not none.
  expect(tree.getSnapshot().listings.get("out")).toEqual([])
  // This alone leaves the old subscription failed. The root listing that follows names "out", and
  // after it the tree has the new content.
  change("out", listing("out/a"))
  change(".", listing("src", "out"))
  await Promise.resolve()
  expect(tree.getSnapshot().listings.get("out")).toHaveLength(1)
})

it("follows open folders whose folders are open, while a tab can be seen", async () => {
  const { followed, sent, rpc } = aRuntime({ ".": listing("src"), src: listing("src/a") })
  const view = { ...createFilesViewState(), expandedPaths: ["src/a", "gone", "other/b"] }
  const tree = new WorkspaceTree(rpc, "/work", view)
  expect(followed).toEqual([])
  const hide = tree.follow()
  const hideOther = tree.follow()
  // "src/a" and "other/b" are expanded but lie in closed folders, so they are not followed. Two
  // followers still make one subscription for each path.
  expect(followed).toEqual([".", "gone"])
  tree.openFoldersAbove("src/a/b.ts")
  expect(followed).toEqual([".", "gone", "src/a", "src"])
  // "src/a" was expanded already, so opening the folders above the file sends an update for "src"
  // alone.
  expect(sent).toEqual([{ _tag: "SetFolderExpansion", path: "src", expanded: true }])
  await Promise.resolve()
  expect([...tree.getSnapshot().listings.keys()].toSorted()).toEqual([".", "gone", "src", "src/a"])
  // The runtime has no listing for these two.
  expect([...tree.getSnapshot().incomplete.keys()].toSorted()).toEqual(["gone", "src/a"])
  tree.change({ _tag: "SetFolderExpansion", path: "src", expanded: false })
  // Closing "src" also ends the subscription to "src/a" inside it.
  expect(followed).toEqual([".", "gone"])
  hide()
  // The second follower keeps both subscriptions going until it stops too.
  expect(followed).toHaveLength(2)
  hideOther()
  expect(followed).toEqual([])
})

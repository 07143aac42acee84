/*
 * Checks the shortening of paths and the telemetry details of a pick as plain functions, without a
 * page. The room is counted in characters here, while the menu measures pixels, as shortenPath
 * only asks whether a text fits.
 */
import { expect, it } from "vitest"
import type { FolderPick, ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { readPickDetails, readPickOutcome } from "./pickOutcome.ts"
import { shortenPath } from "./shortenPath.ts"

// With room for 9, "/…/b/c/d/e" has 10 characters and fails, so one more name goes and "/…/c/d/e"
// with 8 is taken. "/a/b" stays whole because "/…/b" would be no shorter.
it.each([
  { path: "/a/b/c/d/e", room: 10, shown: "/a/b/c/d/e" },
  { path: "/long/b/c/d/e", room: 10, shown: "/…/b/c/d/e" },
  { path: "/long/b/c/d/e", room: 9, shown: "/…/c/d/e" },
  { path: "~/Documents/Letters", room: 12, shown: "~/…/Letters" },
  { path: "C:\\Users\\mara\\Work", room: 10, shown: "C:\\…\\Work" },
  { path: "~/Letters", room: 3, shown: "~/Letters" },
  { path: "/a/b", room: 1, shown: "/a/b" },
  { path: "no path", room: 1, shown: "no path" }
])("shows $path as $shown where $room characters fit", ({ path, room, shown }) => {
  expect(shortenPath(path, (text) => text.length <= room)).toBe(shown)
})

const folder = (displayPath: string, more: Partial<ShownFolder> = {}): ShownFolder => ({
  folderId: displayPath,
  displayPath,
  isAvailable: true,
  ...more
})

const picked = (...folders: readonly ShownFolder[]): FolderPick => ({
  status: "picked",
  chat: { chatId: "tides" },
  folders
})

// The last folder without a source decides about the home: "~/Notes" in the first case, although
// "/all" follows it, and "/gone" in the second, although it does not count as authorized.
it.each([
  {
    when: "it lies in the home",
    pick: picked(folder("/mnt"), folder("~/Notes"), folder("/all", { source: "settings" })),
    details: { status: "success", authorized_folder_count: 3, is_inside_home: true }
  },
  {
    when: "some do not count",
    pick: picked(
      folder("~/Notes"),
      folder("/gone", { isAvailable: false }),
      folder("~/No", { source: "excluded" })
    ),
    details: { status: "success", authorized_folder_count: 1, is_inside_home: false }
  },
  {
    when: "it was refused",
    pick: { status: "refused", reason: "too_broad" } as const,
    details: { status: "error", reason: "too_broad" }
  },
  {
    when: "nobody chose one",
    pick: { status: "cancelled" } as const,
    details: { status: "cancelled" }
  }
])("counts picked folders without telling which: $when", ({ pick, details }) => {
  expect(readPickDetails(readPickOutcome(pick))).toEqual(details)
})

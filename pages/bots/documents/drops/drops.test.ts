/*
 * Runs DocumentDrops against a small documents service made here, and checks readDroppedTree and
 * uploadNotice on their own beside it. A test hands startDrops a function that decides the answer
 * to each upload, lets a drop run to its end, and then compares the notice with the folders made
 * and the paths marked. Files become entries through toDropEntries before a drop, while uploadAll
 * takes them with their paths directly.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import { MAX_UPLOAD_BYTES } from "#shared/service/bots/documents.ts"
import { DocumentDrops, type DropServices } from "./DocumentDrops.ts"
import { readDroppedTree, toDropEntries, type DropEntry } from "./DroppedTree.ts"
import { uploadNotice, type UploadOutcome } from "./notices.ts"

const target = { path: "bots/oska", name: "Documents" }
/**
 * The browser's webkitRelativePath has only a getter, so the path is defined on the object itself.
 * "trip/a.md" puts a file into the folder trip.
 */
const file = (name: string, path = name): File =>
  Object.defineProperty(new File([name], name), "webkitRelativePath", { value: path })

function startDrops(upload: (path: string) => Promise<"uploaded" | "exists">) {
  const made: string[] = []
  const marked: string[] = []
  // Copying is answered with "exists" whatever the name, so no attempt at a copy can succeed.
  const documents = {
    upload: { mutate: async ({ path }: { path: string }) => ({ kind: await upload(path) }) },
    makeFolder: {
      async mutate({ path }: { path: string }) {
        made.push(path)
        return { kind: "created" }
      }
    },
    markForYou: { mutate: async ({ paths }: { paths: string[] }) => void marked.push(...paths) },
    copy: { mutate: async () => ({ kind: "exists" }) }
  } as unknown as DropServices["documents"]
  const drops = new DocumentDrops({
    documents,
    readListAgain: async () => {},
    copyName: (title, attempt) => `${title} copy ${attempt}`,
    onMoved: async () => {},
    onCopied: () => {}
  })
  return { drops, made, marked }
}

it("brings a folder with all its files, and names each one that stays away", async () => {
  const { drops, made, marked } = startDrops(async (path) => {
    if (path.endsWith("big.bin")) {
      const refusal = { error: { message: "", code: -1, data: { code: "PAYLOAD_TOO_LARGE" } } }
      throw TRPCClientError.from(refusal as never)
    }
    return path.endsWith("old.md") ? "exists" : "uploaded"
  })
  const unreadable: DropEntry = { kind: "file", name: "x", read: () => Promise.reject(new Error()) }
  // Six files and the unreadable entry make seven: a.md, b.md and c.md are added, the other four
  // are not. The hidden folder counts once and is named as "trip/.git", not by the config inside
  // it.
  const entries = toDropEntries([
    file("a.md", "trip/a.md"),
    file("b.md", "trip/days/b.md"),
    file("c.md", "trip/days/c.md"),
    file("old.md", "trip/old.md"),
    file("big.bin", "trip/big.bin"),
    file("config", "trip/.git/config")
  ])
  await drops.drop([...entries, unreadable], target)
  expect(drops.getNotice()).toEqual({
    kind: "partly_uploaded",
    added: 3,
    total: 7,
    folder: "Documents",
    notAdded: expect.arrayContaining(["old.md", "big.bin", "x", "trip/.git"])
  })
  expect(made.toSorted()).toEqual(["bots/oska/trip", "bots/oska/trip/days"])
  // old.md is missing here: a document that was there before is not marked as new for the user.
  expect(marked.toSorted()).toEqual([
    "bots/oska/trip/a.md",
    "bots/oska/trip/days/b.md",
    "bots/oska/trip/days/c.md"
  ])
})

it("takes one drop after the other, and names in the end what each has missed", async () => {
  const { drops } = startDrops(async (path) => (path.endsWith("old.md") ? "exists" : "uploaded"))
  const seen = new Set<unknown>()
  drops.subscribe(() => seen.add(drops.getNotice()?.kind))
  await Promise.all([
    drops.drop(toDropEntries([file("old.md"), file("a.md")]), target),
    drops.drop(toDropEntries([file("b.md")]), target)
  ])
  // The notice counts the first drop alone. The second one succeeds entirely, yet must not cover
  // up that old.md was left out, so "uploaded" is never seen below.
  expect(drops.getNotice()).toMatchObject({ added: 1, total: 2, notAdded: ["old.md"] })
  expect([...seen]).toEqual(["reading", "uploading", "partly_uploaded"])
})

it("sends nothing more once its user goes elsewhere, and names what has stayed here", async () => {
  const sent: string[] = []
  const { drops, made } = startDrops(async (path) => {
    sent.push(path)
    // Not awaited, since the upload that calls it has not answered yet.
    void drops.stop()
    return "uploaded"
  })
  const files = Array.from({ length: 30 }, (_, index) => file(`${index}.md`))
  await drops.drop(
    [...toDropEntries(files), { kind: "folder", name: "a", list: async () => [] }],
    target
  )
  // A few uploads may already be under way when the first one stops the rest. Those still count as
  // added, and the total stays at 30 files and one folder.
  expect(sent.length).toBeLessThan(5)
  expect(made).toEqual([])
  expect(drops.getNotice()).toMatchObject({
    kind: "partly_uploaded",
    added: sent.length,
    total: 31,
    notAdded: expect.arrayContaining(["a"])
  })
})

it("refuses what can't be stored without asking the service", async () => {
  const upload = vi.fn()
  const { drops } = startDrops(upload)
  // One byte over the limit, without having to fill a file of that size.
  const large = Object.defineProperty(file("a.mov"), "size", { value: MAX_UPLOAD_BYTES + 1 })
  const outcomes = await drops.uploadAll(
    [large, file(".env"), file("a\\b")].map((one) => ({ file: one, path: one.name })),
    target
  )
  expect(outcomes.map(({ kind }) => kind)).toEqual(["too_large", "hidden", "failed"])
  expect(await drops.createFolder(target, "a/b")).toBe("invalid")
  // Apart from the spaces the name is the old one. The documents above have no procedure for
  // renaming, so this has to be settled without a call.
  expect(await drops.rename("bots/oska/a.md", " a.md ")).toBe("created")
  expect(upload).not.toHaveBeenCalled()
  await drops.copy("bots/oska/a.md")
  expect(drops.getNotice()).toEqual({ kind: "action_failed", name: "a.md", action: "copy" })
})

const names = (count: number) => toDropEntries(Array.from({ length: count }, () => file("a")))

it("stops at a tree that holds too much", async () => {
  expect((await readDroppedTree(names(3), 3)).isOverLimit).toBe(false)
  // Reading ends with the first file over the limit: 3 + 1 = 4 of the nine.
  expect(await readDroppedTree(names(9), 3)).toMatchObject({
    isOverLimit: true,
    files: { length: 4 }
  })
})

it.each<[readonly UploadOutcome["kind"][], object]>([
  [[], { kind: "uploaded", names: [] }],
  [["uploaded", "uploaded"], { kind: "uploaded", names: ["0", "1"] }],
  [["too_large", "failed"], { kind: "too_large", name: "0", notAdded: ["1"] }],
  [["exists"], { kind: "exists", name: "0", folder: "F" }]
])("says of %j what became of it", (kinds, notice) => {
  // Names are the places in the list. For "too_large" and "failed" nothing was added, so "0" gives
  // the notice its kind and "1" goes to notAdded.
  const outcomes = kinds.map((kind, index) => ({ kind, name: String(index) }))
  expect(uploadNotice(outcomes, "F")).toMatchObject(notice)
})

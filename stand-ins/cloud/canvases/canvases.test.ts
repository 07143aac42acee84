/*
 * Tests documents from the answer that writes them to sharing, export and download. All but the
 * last test call the `canva` area directly, on data in memory and with a clock that moves only
 * when told. The last one starts a real HTTP server and goes through the typed client and plain
 * fetches.
 */
import { Workbook } from "@cj-tech-master/excelts"
import { createTRPCClient, httpLink } from "@trpc/client"
import { unzipSync } from "fflate"
import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished } from "vitest"
import { CANVAS_FILES_PATH, getCanvasShareFileUrl } from "#shared/records/canvas/canvasFilePaths.ts"
import { canvasRecordSchema } from "#shared/records/canvas/CanvasRecord.ts"
import { chatRequestPaths } from "#shared/records/chat/index.ts"
import { readStreamPart } from "#shared/records/chat/replyStream.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { canva } from "../areas/canva.ts"
import { CloudData } from "../base/CloudData.ts"
import { Chats } from "../chats/Chats.ts"
import { CloudService } from "../CloudService.ts"
import { StoredFiles } from "../files/StoredFiles.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { firstMessagesOf } from "../replies/firstMessages.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"
import { CanvasShares } from "./CanvasShares.ts"
import { CanvasStore } from "./CanvasStore.ts"
import { exportCanvas } from "./exportCanvas.ts"
import { readDeck } from "./storedDecks.ts"

function start() {
  const data = CloudData.open(":memory:")
  const { account, chats, clock, replies } = startChats(data)
  const files = new StoredFiles(data, clock.now)
  const openStore = (chats: Chats, ownerId: string) =>
    new CanvasStore(chats, clock.now, files, ownerId)
  // Each person gets an account and a store of their own over the same data, so that a colleague
  // can find what the owner shares.
  const serve = (person: (typeof firstPeople)[number]) => {
    const account = new Account(person.id, new People(data), data)
    const store = openStore(new Chats(account, clock.now, firstMessagesOf), person.id)
    return canva(store, new CanvasShares(account, store, clock.now))
  }
  const ask = async (text: string, fields = {}) => {
    const reader = new Reader((signal) => replies.send(aQuestion(text, fields), signal))
    // Ten minutes pass on the test's clock before the reader is handed back, so that the tests
    // look at what has been written by then.
    await clock.pass(600_000)
    return reader
  }
  const [nora, idris] = firstPeople
  const store = openStore(chats, nora.id)
  return { account, chats, clock, files, ask, store, owner: serve(nora), colleague: serve(idris) }
}

it("takes a deck that was uploaded, for the change that names it alone", async () => {
  const { ask, owner, files } = start()
  const { chatId } = await ask("Write a canvas: a deck")
  const [deck] = owner.all(chatId).items
  const place = { chatId, canvasId: deck!.id, canvasVersion: 1, save: "create" } as const
  // Only reserves the place: the three bytes are announced here and arrive with `files.put` below.
  const { ref } = owner.startPresentationDeckUpload({ ...place, deckBytes: 3 })
  const parent = { chatId, parentId: deck!.id, parentVersion: 1, content: "" }
  // The ref is known but has no bytes yet, so the change is refused and no version is made. That
  // is why the next create still gets version 2.
  expect(() => owner.create({ ...parent, deckRef: ref })).toThrow("No such deck")
  files.put(ref, Uint8Array.of(1, 2, 3))
  // The folder is null because the result comes without its stored deck; the size shows that the
  // deck was taken.
  expect(owner.create({ ...parent, deckRef: ref })).toMatchObject({
    version: 2,
    files: { size: 3 },
    folder: null
  })
  // The create before has removed the upload, so the same ref leads nowhere now.
  expect(() => owner.create({ ...parent, deckRef: ref })).toThrow("No such deck")
  expect(() => owner.startPresentationDeckUpload({ ...place, deckBytes: 2 ** 30 })).toThrow()
})

it("keeps corrections as a version of their own, on which the next answer builds", async () => {
  const { ask, owner } = start()
  const { chatId, answer } = await ask("Write the harvest report")
  const [first] = owner.all(chatId).items
  const corrected = first!.content.replace("The summer was dry", "The summer was wet")
  const change = { chatId, parentId: first!.id, parentVersion: 1 }
  // A first, incomplete correction, which makes version 2.
  owner.create({ ...change, content: "half" })
  // The answer was lost, and the page asks again.
  const { id, version } = owner.create({ ...change, content: corrected })
  // Still 2 and not 3, since both calls name the same parent and the second overwrites the first.
  expect(version).toBe(2)
  // Version 1 has the role "assistant", and only versions with the role "user" can be updated.
  expect(() => owner.update({ chatId, id, version: 1, content: "" })).toThrow("stay")
  // Five million characters are over the limit of 4,000,000 for documents that are no
  // spreadsheets.
  expect(() => owner.update({ chatId, id, version, content: "a".repeat(5e6) })).toThrow(
    "PAYLOAD_TOO_LARGE"
  )

  const comment = {
    instruction: "Say “1,300 wheels”",
    source: { type: "canvas", canvaId: id },
    anchor: { selectedText: "1,210 wheels" }
  }
  // The request has no text of its own: the review comment alone says what to change, and `after`
  // names the answer that it follows.
  await ask("", {
    chatId,
    after: { id: answer.id, version: answer.version },
    message: {
      contentChunks: [],
      files: [],
      reviewComments: [comment]
    }
  })
  const versions = owner.all(chatId).items
  // The correction takes its parent's order plus a half, 1 + 0.5, and so sorts between the two
  // answers.
  expect(versions.map(({ version, order, role }) => [version, order, role])).toEqual([
    [1, 1, "assistant"],
    [2, 1.5, "user"],
    [3, 2, "assistant"]
  ])
  expect(versions[0]?.content).toBe(first!.content)
  // Holds both the "wet" of the correction and the new number, so the answer was built on version
  // 2 and not on version 1.
  expect(versions[2]?.content).toBe(corrected.replace("1,210 wheels", "1,300 wheels"))
})

it("lets colleagues read what is shared, until it is taken back", async () => {
  const { ask, owner, colleague, account, chats } = start()
  const { chatId } = await ask("Write the harvest report")
  const [{ id: canvasId, content } = { id: "", content: "" }] = owner.all(chatId).items
  const target = { chatId, canvasId, canvasVersion: 1 }
  expect(owner.getSharedByCanvasId(target)).toBeNull()
  const { id } = owner.share(target)
  const shared = colleague.getShared(id)
  expect(shared).toMatchObject({ content, readonly: true, chatId: "", messageId: null })
  // Searches the whole record, so that the chat's id cannot slip through in a field that the line
  // above does not name.
  expect(JSON.stringify(shared)).not.toContain(chatId)

  owner.create({ chatId, parentId: canvasId, parentVersion: 1, content: "Mine" })
  const corrected = { ...target, canvasVersion: 2 }
  // The copy was made of version 1 and is compared with version 2 here, which makes it outdated.
  expect(owner.getSharedByCanvasId(corrected)).toMatchObject({ id, isOutdated: true })
  expect(colleague.getShared(id).content).toBe(content)
  // Sharing again replaces the copy under the same id, so an address that was already passed on
  // shows the new text.
  expect(owner.share(corrected)).toEqual({ id })
  expect(colleague.getShared(id).content).toBe("Mine")

  // An address that never existed and one that was taken back must give the same message, so that
  // a reader cannot tell them apart.
  const refusals = [() => colleague.getShared("wrong"), () => colleague.getShared(id)]
  owner.unshare(target)
  for (const read of refusals) expect(read).toThrow("There is nothing here.")
  expect(owner.getSharedByCanvasId(target)).toBeNull()
  // The chat belongs to the first organization, so it is not found from the second.
  account.enterOrganization(account.organizations[1]!.id)
  expect(() => owner.share(target)).toThrow("no such chat")
  account.enterOrganization(account.organizations[0]!.id)
  owner.share(target)
  chats.removeFrom(0, chatId)
  expect(() => colleague.getShared(id)).toThrow("There is nothing here.")
})

it("writes a document of each type, with files that other programs read", async () => {
  const { ask, owner, store } = start()
  const { chatId, parts } = await ask("A canvas of everything")
  // Parsing throws if a record breaks the shared schema, so this checks each document's shape as
  // well.
  const canvases = owner.all(chatId).items.map((canvas) => canvasRecordSchema.parse(canvas))
  expect(canvases.map(({ type }) => type)).toEqual([
    "text/markdown",
    "table",
    "mermaid",
    "image/svg+xml",
    "text/html",
    "code",
    "react",
    "spreadsheet",
    "presentation"
  ])
  const [deck, table] = [canvases.at(-1)!, canvases[1]!]
  // The list leaves the deck's bytes out, and `store.find` below is the way to the whole record.
  expect(deck).toMatchObject({ folder: null, files: { type: "zidova" } })
  expect(JSON.stringify(parts)).not.toContain("presentation.pptx")
  const pptx = readDeck(store.find(chatId, deck.id, 1))!
  // A PPTX is a zip archive; this part is there only if the deck has a second slide.
  expect(Object.keys(unzipSync(pptx))).toContain("ppt/slides/slide2.xml")

  const request = { source: "chat", chatId, canvasId: table.id, canvasVersion: 1 } as const
  const file = await exportCanvas(store, { ...request, exportType: "xlsx" })
  const workbook = new Workbook()
  await workbook.xlsx.load(Buffer.from(file!.data!, "base64"))
  // Compares with a number, so a cell that was exported as the text "28.5" would fail.
  expect(workbook.worksheets[0]?.getCell("C3").value).toBe(28.5)
})

it("gives out decks, shares and files over the wire", async () => {
  const service = new CloudService(CloudData.open(":memory:"))
  service.welcomesStrangers = true
  service.answersTimesLonger = 0
  const server = createServer((request, response) => void service.answer(request, response))
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  // Port 0 lets the system pick a free one, which can be read only once the server listens.
  await once(server.listen(0, "127.0.0.1"), "listening")
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const api = createTRPCClient<ServiceRouter>({
    links: [httpLink({ url: `${origin}/api/trpc`, transformer })]
  })
  const body = JSON.stringify(aQuestion("A canvas with a deck and a table"))
  const answer = await fetch(origin + chatRequestPaths.send, { method: "POST", body })
  // Waits for the whole answer, so that its documents are there for the query below. The first
  // line is the part that carries the chat's id.
  const [first = ""] = (await answer.text()).split("\n")
  const bootstrap = readStreamPart(first)
  const chatId = bootstrap.type === "bootstrap" ? bootstrap.chat.id : ""
  const { items } = await api.canva.all.query({ chatId })
  const [table, deck] = items.map(({ id }) => id)

  const get = async (path: string) => {
    const { status, headers } = await fetch(origin + path)
    // The media type of a PPTX ends in ".presentation", so the last piece is enough to know it by.
    return [status, headers.get("content-type")?.split(".").at(-1)]
  }
  const path = [chatId, deck!, "1"].map(encodeURIComponent).join("/")
  expect(await get(CANVAS_FILES_PATH + path)).toEqual([200, "presentation"])
  const { id } = await api.canva.share.mutate({ chatId, canvasId: deck!, canvasVersion: 1 })
  expect(await get(getCanvasShareFileUrl(id))).toEqual([200, "presentation"])
  // An unknown share, an escape that cannot be decoded, and a path without document and version.
  for (const wrong of [
    getCanvasShareFileUrl("wrong"),
    "/api/canvas-share-file/%",
    `${CANVAS_FILES_PATH}a`
  ]) {
    expect((await get(wrong))[0]).toBe(404)
  }
  const request = { source: "chat", chatId, canvasId: table!, canvasVersion: 1 } as const
  const csv = await api.export.exportMutation.mutate({ ...request, exportType: "csv" })
  expect(csv?.dataUrl).toContain("data:text/csv")
  // Makes the service fail on this path with status 413. The content sent is empty, so the refusal
  // cannot come from the size limit.
  service.fault = { path: "canva.create", status: 413 }
  await expect(
    api.canva.create.mutate({ chatId, parentId: table!, parentVersion: 1, content: "" })
  ).rejects.toMatchObject({ data: { code: "PAYLOAD_TOO_LARGE" } })
})

/*
 * Runs the channels that pages call for folder access, with the real picker and a home on disk,
 * while the dialog, bridges, prompts and policy are small fakes. Each test builds its own page, so
 * no folders carry over from one to the next. What the assistant can reach is seen in the lists
 * that the bridges were sent, the last of which is in force. Several tests change the account, the
 * chat or the disk in the middle of a call, as that is where a folder could go to the wrong owner
 * or stay too long.
 */
import { randomUUID } from "node:crypto"
import { expect, it, onTestFinished, vi } from "vitest"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import { createFolderAccessChannels, type LocalBridges } from "./createFolderAccessChannels.ts"
import { createFolderPicker } from "./createFolderPicker.ts"
import { ada, aFolder, aHome, bob } from "./fixtures/aHome.ts"
import { createSenderCheck } from "./rpc.ts"

const draftKey = randomUUID()
const chatId = randomUUID()

/** A page of the work surface, before a home with folders. */
function aPage(...names: readonly string[]) {
  const home = aHome(...names)
  const reached: (readonly string[])[] = []
  // `whileOpen` runs before the dialog answers, which lets a test change things between the
  // opening of the dialog and the choice.
  const dialog = { picked: null as string | null, whileOpen: () => {} }
  const known = { bridges: new Set<string>(), prompts: new Set<string>() }
  const policy = { enabled: true }
  const bridges: LocalBridges = {
    openLocalBridge: () => "request",
    hasLocalBridgeSessions: (id) => known.bridges.has(id),
    // Assigning a draft makes the chat known from then on, so a repeated assignment meets a chat
    // that already has sessions.
    assignLocalBridgeSessionsToChat: (_draft, id) => known.bridges.add(id),
    setLocalBridgeSessionsFolders: (_chat, folders) => reached.push(folders)
  }
  const pickGrantableFolder = createFolderPicker({
    async pickDirectory() {
      dialog.whileOpen()
      return dialog.picked
    },
    grants: home.grants
  })
  const channels = createFolderAccessChannels({
    ...home,
    pickGrantableFolder,
    // Hands out the same object each time, so a test can switch the policy off later.
    readPolicy: async () => policy,
    readComputerName: async () => "Ada's laptop",
    readDisplayHomePath: async () => home.homePath,
    bridges,
    prompts: {
      hasWaitingApprovalPrompt: (id) => known.prompts.has(id),
      assignApprovalPromptsToChat: ({ chatId: id }) => void known.prompts.add(id)
    },
    undos: { readUndoneComputerCallIds: async (_owner, id) => [`undone in ${id}`] }
  })
  const pick = (name: string, chat: ChatReference = { draftKey }) => {
    // `..` works as a name too and picks the folder above the home.
    dialog.picked = home.at(name)
    return channels.pickDesktopFolderAccessFolder({ chat })
  }
  return { ...home, ...channels, pick, dialog, known, policy, reached }
}

it("shares a folder, also when the draft becomes a chat while the dialog is open", async () => {
  const page = aPage("work", "plans")
  expect(await page.pick("work")).toMatchObject({
    status: "picked",
    chat: { draftKey },
    folders: [{ displayPath: "~/work", isAvailable: true }]
  })
  // The pick began with the draft key. Its result must name the chat, or the folder would be saved
  // under a draft that is gone.
  page.dialog.whileOpen = () => void page.assignDesktopFolderAccess({ draftKey, chatId })
  expect(await page.pick("plans")).toMatchObject({
    status: "picked",
    chat: { chatId },
    folders: [{ displayPath: "~/work" }, { displayPath: "~/plans" }]
  })
  // The bridges get the whole list each time, not just the folder that was added.
  expect(page.reached.at(-1)).toEqual([page.at("work"), page.at("plans")])
})

it.each([
  { name: "..", reason: "too_broad" },
  { name: "private/diary", reason: "excluded" },
  { name: "a`b", reason: "unsupported_path" },
  { name: "one more", reason: "too_many" }
])("doesn't share a folder that is $reason", async ({ name, reason }) => {
  const page = aPage("private/diary", "a`b", "one more")
  // The list is full in every case, yet the first three are refused for their own reason. Room
  // must therefore be checked after the folder itself.
  const folders = Array.from({ length: 20 }, (_, index) => aFolder(`/many/${index}`))
  page.store.saveAuthorizedFolders({ key: { draftKey }, owner: ada, folders })
  page.store.saveExcludedSettingsFolders([aFolder(page.at("private"))])
  expect(await page.pick(name)).toEqual({ status: "refused", reason })
})

it("gives the next person nothing of a dialog that the one before has opened", async () => {
  const page = aPage("work")
  page.dialog.whileOpen = () => (page.signedIn.owner = bob)
  // The page is told no more than that the dialog was cancelled, and neither account ends up with
  // the folder.
  expect(await page.pick("work")).toEqual({ status: "cancelled" })
  for (const owner of [ada, bob]) {
    expect(page.store.readAuthorizedFolders({ draftKey }, owner)).toEqual([])
  }
})

it("takes a folder away from the assistant before it looks at the others", async () => {
  const page = aPage("work", "plans")
  await page.pick("work")
  await page.pick("plans")
  // Holds back every look at a folder until the test lets it go, like a drive that is slow to
  // answer.
  const away = Promise.withResolvers<null>()
  vi.spyOn(page.grants, "readStoredFolder").mockReturnValue(away.promise)
  const [work] = page.store.readAuthorizedFolders({ draftKey }, ada)
  const removed = page.removeDesktopFolderAccessFolder({
    chat: { draftKey },
    folderId: work!.folderId
  })
  // The shorter list must reach the bridges while the look still hangs. If the removal waited for
  // it, the assistant would keep the folder for as long as that takes.
  await vi.waitFor(() => expect(page.reached.at(-1)).toEqual([page.at("plans")]))
  // The look ends with nothing found, so the remaining folder counts as gone and the bridges get
  // an empty list.
  away.resolve(null)
  expect(await removed).toMatchObject([{ displayPath: "~/plans", isAvailable: false }])
  expect(page.reached.at(-1)).toEqual([])
})

it("shows the folders of a project to who has shared them, and takes them back", async () => {
  const page = aPage("work", "plans")
  const projectId = randomUUID()
  const [work, plans] = [aFolder(page.at("work")), aFolder(page.at("plans"))]
  page.store.saveProjectFolders({ projectId, owner: ada, folders: [work, plans] })
  expect(await page.getProjectFolders({ projectId })).toMatchObject([
    { displayPath: "~/work", isAvailable: true },
    { displayPath: "~/plans", isAvailable: true }
  ])
  const left = await page.removeProjectFolder({ projectId, folderId: work.folderId })
  expect(left).toMatchObject([{ displayPath: "~/plans" }])
  // Removing one folder leaves the record of the other as it was, with its id.
  expect(page.store.readProjectFolders(projectId, ada).folders).toEqual([plans])
  page.signedIn.owner = bob
  expect(await page.getProjectFolders({ projectId })).toEqual([])
})

it("moves a draft to its chat once, and never to a chat that has something of its own", async () => {
  const page = aPage("work")
  await page.pick("work")
  // Either waiting prompts or bridge sessions are enough to make a chat known, so both are tried
  // alone, each with a new chat.
  for (const kind of ["bridges", "prompts"] as const) {
    const taken = randomUUID()
    page.known[kind].add(taken)
    await expect(page.assignDesktopFolderAccess({ draftKey, chatId: taken })).rejects.toMatchObject(
      { code: "chat_already_known" }
    )
  }
  await page.assignDesktopFolderAccess({ draftKey, chatId })
  // The same draft may be assigned again, although the chat has sessions and prompts by now. A
  // page that repeats its call gets no error.
  await page.assignDesktopFolderAccess({ draftKey, chatId })
  await expect(
    page.assignDesktopFolderAccess({ draftKey: randomUUID(), chatId })
  ).rejects.toMatchObject({ code: "chat_already_known" })
  // The repeated call hasn't added the folder twice, nor has the refused one taken it away.
  expect(page.store.readAuthorizedFolders({ chatId }, ada)).toHaveLength(1)
})

it("tells a request what the assistant may reach, and waits for no folder that is away", async () => {
  const page = aPage("work")
  await page.pick("work")
  const ask = () =>
    page.getDesktopFolderAccessForRequest({ chat: { draftKey }, approvalMode: "accept_edits" })
  const computerAccess = {
    requestId: "request",
    computerName: "Ada's laptop",
    homePath: page.homePath,
    authorizedFolders: [{ displayPath: "~/work" }]
  }
  expect(await ask()).toMatchObject({ computerAccess, folders: [{ displayPath: "~/work" }] })
  // Undone calls are looked up by the id of a chat. The draft's answer, compared in full further
  // down, has none.
  const ofChat = { chat: { chatId }, approvalMode: "accept_edits" } as const
  expect(await page.getDesktopFolderAccessForRequest(ofChat)).toMatchObject({
    computerAccess: { undoneToolCallIds: [`undone in ${chatId}`] }
  })

  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  // This promise never settles, so the request can only end by its own time limit.
  const look = vi.spyOn(page.grants, "readStoredFolder").mockReturnValue(new Promise(() => {}))
  const late = ask()
  await vi.advanceTimersByTimeAsync(5000)
  // The folder is left out and marked as pending, which tells a slow drive apart from a chat
  // without folders.
  expect(await late).toEqual({
    computerAccess: { ...computerAccess, authorizedFolders: [], authorizedFoldersPending: true },
    folders: []
  })
  // Both are put back before the last request, so that its empty answer comes from the policy
  // alone and not from the hanging look.
  look.mockRestore()
  vi.useRealTimers()

  page.policy.enabled = false
  expect(await ask()).toEqual({ folders: [] })
})

it("answers only pages that are or were on the work surface", () => {
  const urls = new Map<number, string>()
  // The check keeps state by sender id, so the order of the calls below matters.
  const isBundledWorkPageSender = createSenderCheck((id) => urls.get(id) ?? null)
  const origin = "https://app.oska.localhost"
  const tell = (id: number, url: string) => {
    urls.set(id, url)
    return isBundledWorkPageSender(id)
  }
  // The same address is refused here and accepted two lines on, because this sender has been on
  // the work page in between.
  expect(tell(1, `${origin}/chat`)).toBe(false)
  expect(tell(1, `${origin}/work`)).toBe(true)
  expect(tell(1, `${origin}/chat`)).toBe(true)
  // The right path doesn't help on another origin.
  expect(tell(2, "https://elsewhere.test/work")).toBe(false)
  // A sender without a URL is refused.
  expect(isBundledWorkPageSender(3)).toBe(false)
})

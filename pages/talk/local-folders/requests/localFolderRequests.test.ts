/*
 * Checks what a chat's request says of this computer and how a draft's folders and choices reach
 * the chat it becomes. The tests call the real reader and draft functions with a fake api, then
 * look at the result, the query cache or the arguments the api got. The session in the query cache
 * decides whose choices are used. Open drafts live in module state, which the hook before each
 * test does not clear, so tests that move a draft use different draft keys.
 */
import { beforeEach, expect, it, vi } from "vitest"
import { chatApprovalModeStore } from "#shared/desktop/computer-access/chatChoices.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  DesktopFolderAccessError,
  type FolderAccessForRequest
} from "#shared/desktop/computer-access/folderAccess.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { lastApprovalModeStore } from "../approval-mode/approvalModeStores.ts"
import { getLocalFolderChat, keepNewChatFolders } from "./draftFolders.ts"
import { localFolderQueryKey } from "./localFolderQueryKey.ts"
import { readLocalFolderForRequest } from "./readLocalFolderForRequest.ts"
import { toPublicComputerAccess } from "./toPublicComputerAccess.ts"

const chat = { chatId: "tides" }
const notes = { folderId: "notes", displayPath: "~/Notes", isAvailable: true }
const access = { authorizedFolders: [{ displayPath: "~/Notes" }] }

beforeEach(() => {
  queryClient.clear()
  // Without a session the reader returns an empty object before it calls the api.
  queryClient.setQueryData(USER_SESSION_QUERY_KEY, aSession())
  vi.spyOn(console, "warn").mockImplementation(() => {})
})

const read = (
  answer: FolderAccessForRequest | Error,
  of: ChatReference = chat
): ReturnType<typeof readLocalFolderForRequest> =>
  readLocalFolderForRequest({
    api: {
      getLocalFolderForRequest: async () => {
        // Becomes a rejected promise, which the reader's catch turns into a failure result.
        if (answer instanceof Error) throw answer
        return answer
      }
    },
    isUnasked: false,
    chat: of,
    queryClient
  })

const getKnown = () => queryClient.getQueryData(localFolderQueryKey(chat))

it("tells a request of the folders, and shows them once they have been looked at", async () => {
  expect(await read({ computerAccess: access, folders: [notes] })).toEqual({
    computerAccess: access
  })
  expect(getKnown()).toEqual([notes])
  // While folders are pending the reader skips its cache write, so the empty list here must not
  // replace the notes read before.
  const pending = { authorizedFolders: [], authorizedFoldersPending: true as const }
  await read({ computerAccess: pending, folders: [] })
  expect(getKnown()).toEqual([notes])
})

it("lets a message go without its folders, and says why", async () => {
  expect(await read(new DesktopFolderAccessError({ code: "signed_out" }))).toEqual({
    hasComputerAccessFailed: true,
    computerAccessFailureCode: "signed_out"
  })
  // With no api the flag alone decides: true gives the unasked mark, false an empty object.
  const nowhere = { api: null, chat, queryClient }
  expect(await readLocalFolderForRequest({ ...nowhere, isUnasked: true })).toEqual({
    isComputerAccessUnasked: true
  })
  expect(await readLocalFolderForRequest({ ...nowhere, isUnasked: false })).toEqual({})
})

it("asks as the person has chosen for the chat, or last before it began. Nobody else's choice counts", async () => {
  const last = getLocalSyncedStore(lastApprovalModeStore, "nora")
  last.setItem("ask_always")
  const begun = { chatId: "begun" }
  const getLocalFolderForRequest = vi.fn(async () => ({ folders: [] }))
  const ask = (of: ChatReference) =>
    readLocalFolderForRequest({
      api: { getLocalFolderForRequest },
      isUnasked: false,
      chat: of,
      queryClient
    })
  // This read also opens the draft. If it were left out, the move below would return at once and
  // take no choice along.
  await ask({ draftKey: "new" })
  last.setItem("accept_all")
  // The last choice is already "accept_all", yet "begun" must still ask with "ask_always", because
  // the move copies the draft's own mode to the chat.
  await keepNewChatFolders({ assignLocalFolder: async () => {} }, { draftKey: "new", ...begun })
  await ask(begun)
  await ask({ chatId: "another" })
  getLocalSyncedStore(chatApprovalModeStore, "nora", begun).setItem("accept_edits")
  await ask(begun)
  const session = aSession()
  const guest = { ...session, user: { ...session.user, id: "guest" } }
  queryClient.setQueryData(USER_SESSION_QUERY_KEY, guest)
  // Nora's last choice was "accept_all", and this chat got it above; the guest must get
  // "accept_edits" instead, as the stores are scoped by user id.
  await ask({ chatId: "another" })
  expect(getLocalFolderForRequest.mock.calls.map((call: unknown[]) => call[1])).toEqual([
    "ask_always",
    "ask_always",
    "accept_all",
    "accept_edits",
    "accept_edits"
  ])
})

it("moves what a new chat has to its id once, and finds it under the draft until then", async () => {
  const place = { chatId: null, draftKey: "draft" }
  // Opens the draft and caches its folders under the draft's key, from where the move copies them
  // to the chat's key.
  await read({ folders: [notes] }, getLocalFolderChat(place))
  const made = { ...place, chatId: "made" }
  const assignLocalFolder = vi.fn(async () => {})
  // Fails the first move only. The draft stays open, so the chat's folders are still looked up by
  // draft key.
  assignLocalFolder.mockRejectedValueOnce(new Error("The main process is away"))
  await keepNewChatFolders({ assignLocalFolder }, made)
  expect(getLocalFolderChat(made)).toEqual({ draftKey: "draft" })
  // Two calls at once share one running move, and the call after them finds the draft closed. With
  // the failed first try that makes two api calls, not four.
  await Promise.all([
    keepNewChatFolders({ assignLocalFolder }, made),
    keepNewChatFolders({ assignLocalFolder }, made)
  ])
  await keepNewChatFolders({ assignLocalFolder }, made)
  expect(assignLocalFolder).toHaveBeenCalledTimes(2)
  expect(getLocalFolderChat(made)).toEqual({ chatId: "made" })
  expect(queryClient.getQueryData(localFolderQueryKey({ chatId: "made" }))).toEqual([notes])
})

// With neither a name nor a folder the result is undefined; otherwise the request id and the home
// path must be gone.
it.each([
  { when: "nothing is known", access: { authorizedFolders: [] }, shown: undefined },
  {
    when: "there is only a name",
    access: { computerName: "Harbour", authorizedFolders: [], requestId: "secret" },
    shown: { computerName: "Harbour", authorizedFolders: [] }
  },
  {
    when: "there are folders",
    access: { ...access, homePath: "/home/nora" },
    shown: { authorizedFolders: [{ displayPath: "~/Notes" }] }
  }
])("shows others names, and no way to the computer: $when", ({ access, shown }) => {
  expect(toPublicComputerAccess(access)).toEqual(shown)
})

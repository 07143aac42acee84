/*
 * Runs the approval desk against a real prompt list that stores its file in a temporary folder,
 * with folder access replaced by plain objects. The tests play out a loop: a call comes, the desk
 * takes the recorded answer if there is one and rules, the person answers through the list, and
 * the call comes again under the same id. The list is shared through `prompts`, so several desks
 * opened in one test ask in the same place. A desk keeps the list it was opened with, while
 * `answer` uses whichever list is current.
 */
import { existsSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { ApprovalPromptAnswer } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  APPROVAL_MODES,
  type ApprovalMode,
  type FolderTier
} from "#shared/desktop/files-layer/approvals.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { openFilesLayer } from "../files-layer-host/fixtures/openFilesLayer.ts"
import type { TakenAnswer } from "../files-layer-host/index.ts"
import type { FolderSnapshot } from "../folder-access/index.ts"
import { ApprovalPromptList } from "./prompts/ApprovalPromptList.ts"
import { createApprovalDesk } from "./rulings/createApprovalDesk.ts"

const home = "/home/ada"
const owner = { organizationId: "o", workspaceId: "w", userId: "ada" }
const chat = { chatId: "11111111-1111-4111-8111-111111111111" }
const otherChat = { chatId: "22222222-2222-4222-8222-222222222222" }
const draft = { draftKey: "33333333-3333-4333-8333-333333333333" }
const log = getLogger("test")

let folder: string
let prompts: ApprovalPromptList
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "approvals-"))
  prompts = startApp()
})
afterEach(() => rmSync(folder, { recursive: true }))

/**
 * Calling this again within a test plays a restart: the new list reads the same file in the same
 * folder. Stored prompts come back in `setOwner`, and without an owner `held` stays empty. Read
 * prompts have to be switched on, since a list starts without them.
 */
function startApp(): ApprovalPromptList {
  const list = new ApprovalPromptList({ folder, log })
  list.setOwner(owner)
  list.setCanShowReadPrompts(true)
  return list
}

const folderAt = (path: string) => ({ absolutePath: path, displayPath: path.replace(home, "~") })

/**
 * The id, the tool name and the hash together decide whether an answer belongs to a call, so two
 * calls with the defaults and the same id count as the same call coming again.
 */
const callOf = (toolCallId: string, argumentsHash = "1") => ({
  toolCallId,
  toolName: "bash",
  argumentsHash,
  isInsideProgram: false
})

/** Works in ~/Work, which is open. */
function openDesk({
  chat: of = chat,
  tiers = {},
  isAutoApproveAllowed = true,
  projectId = null
}: {
  readonly chat?: ChatReference
  readonly tiers?: Readonly<Record<string, FolderTier>>
  readonly isAutoApproveAllowed?: boolean
  readonly projectId?: string | null
} = {}) {
  const work = { ...folderAt(`${home}/Work`), folderId: "f" }
  const checked = { record: work, folder: { ...work, status: "grantable" as const } }
  const opened: string[] = []
  const approvedFiles: string[] = []
  // Project and mode sit in objects so that a test can change them after the desk was made. The
  // desk gets functions that read them, not their values.
  const project = { current: projectId }
  const mode: { current: ApprovalMode } = { current: APPROVAL_MODES.acceptEdits }
  const readSnapshot = (): FolderSnapshot => ({
    owner,
    project: project.current === null ? null : { projectId: project.current, owner, folders: [] },
    folders: [checked],
    chatFolders: [checked],
    projectFolders: [],
    settingsFolders: [],
    excludedFolders: []
  })
  // Stands in for opening folders for the chat and for the project alike. It notes each path, so a
  // test can tell an approval that was given from a folder that was really opened.
  const open = async ({ folders }: { readonly folders: readonly { absolutePath: string }[] }) => {
    const paths = folders.map(({ absolutePath }) => absolutePath)
    opened.push(...paths)
    return paths
  }
  const desk = createApprovalDesk({
    prompts,
    owner,
    readChat: () => of,
    readApprovalMode: () => mode.current,
    access: {
      store: {
        // The keys of `tiers` are absolute paths, and each serves as the folder's id, too.
        readSettingsFolders: () => ({
          allowed: Array.from(Object.entries(tiers), ([path, tier]) => ({
            ...folderAt(path),
            folderId: path,
            tier
          })),
          excluded: []
        }),
        addApprovedProtectedFiles({ files }) {
          approvedFiles.push(...files)
          return approvedFiles
        }
      },
      grants: { readDisplayHomePath: async () => home },
      readPolicy: async () => ({ autoApproveAllowed: isAutoApproveAllowed }),
      readFolders: async () => readSnapshot(),
      offerChatFolders: async ({ folderPaths }) => ({ owner, folders: folderPaths.map(folderAt) }),
      authorizeChatFolders: open,
      authorizeProjectFolders: open
    },
    listOskaDataFolders: () => [`${home}/.config/oska`],
    shareApprovedFiles: () => {},
    readRequestIds: () => ({ requestId: "r", chatId: null }),
    log
  })

  return {
    desk,
    opened,
    approvedFiles,
    project,
    mode,
    /** A call comes, or comes again, and would make these changes. */
    change: async (
      toolCallId: string,
      entries: readonly ChangeSetEntry[],
      { argumentsHash = "1", isInsideProgram = false } = {}
    ) => {
      const call = { ...callOf(toolCallId, argumentsHash), isInsideProgram }
      // The answer has to be taken before the ruling, which gets it as input. Taking it also
      // removes the prompt from the list, so a ruling that finds the answer insufficient can ask
      // afresh under the same id.
      const recordedAnswer = await desk.takeRecordedAnswer(call)
      const ruling = await desk.ruleOnChangeSet({
        callId: 1,
        toolName: "bash",
        entries,
        stagingFolders: [],
        nameFoldings: [],
        mountedRoot: "/",
        call,
        recordedAnswer
      })
      // Lifts the verdict's type to the top for short expectations. The rest of the ruling stays,
      // as tests also call its `readUndoTitle` and `addFolders`.
      return { ...ruling, type: ruling.verdict.type, recordedAnswer }
    },
    read: async (toolCallId: string, ...names: string[]) => {
      const call = callOf(toolCallId)
      const recordedAnswer: TakenAnswer | null = await desk.takeRecordedAnswer(call)
      const paths = names.map((name) => `/local-mount${home}/Work/${name}`)
      const asked = { callId: 1, toolName: "bash", paths, mountedRoot: "/", call, recordedAnswer }
      return { recordedAnswer, verdict: await desk.ruleOnProtectedReads(asked) }
    }
  }
}

const answer = (
  toolCallId: string,
  optionId: ApprovalPromptAnswer["optionId"],
  more: Pick<ApprovalPromptAnswer, "words"> = {}
): boolean => {
  // An answered prompt is still found here until its call comes again. With no prompt for the call
  // this throws, so a false result means that the list itself turned the answer down.
  const { promptId } = prompts.held.find((prompt) => prompt.toolCallId === toolCallId)!
  return prompts.answer({ promptId, optionId, ...more })
}

/**
 * The layer's paths lie under the mount: `Work/a` becomes `/local-mount/home/ada/Work/a`, while
 * prompts and opened folders are checked without that prefix.
 */
const at = (path: string) => `/local-mount${home}/${path}`
const deleted = (path: string): ChangeSetEntry => ({
  type: "file_deleted",
  path: at(path),
  size: 1
})
const created = (path: string): ChangeSetEntry => ({
  type: "file_created",
  path: at(path),
  size: 1,
  mode: 0
})

it("makes a change that was allowed, once", async () => {
  const { change } = openDesk()
  const entries = [deleted("Work/a")]
  expect(await change("call", [created("Work/b")])).toMatchObject({ type: "apply" })
  expect(await change("call", entries)).toMatchObject({ type: "awaiting_approval" })
  expect(answer("call", "allow_once")).toBe(true)
  // The first answer stands. A prompt that has one takes no second, even before the call has come
  // for it.
  expect(answer("call", "reject")).toBe(false)
  const approved = await change("call", entries)
  expect(approved.type).toBe("approved_once")
  expect(approved.recordedAnswer).toMatchObject({ approval: { approvalEnd: "allowed_once" } })
  expect(await approved.readUndoTitle?.()).toContain('"action":"delete"')
  // The answer left the list together with its prompt when the call took it, so the same deletion
  // has to be asked about once more.
  expect(prompts.held).toEqual([])
  expect(await change("call", entries)).toMatchObject({ type: "awaiting_approval" })
})

it("asks again when the call would do something else by now", async () => {
  const { change } = openDesk()
  await change("call", [deleted("Work/build/a")])
  answer("call", "allow_once")
  // The yes was for one deletion, and now there are two. The old answer is used up all the same,
  // and the one prompt left lists both changes without an answer.
  const more = [deleted("Work/build/a"), deleted("Work/site/build/b")]
  expect(await change("call", more)).toMatchObject({ type: "awaiting_approval" })
  expect(prompts.held).toMatchObject([{ answeredAt: null, summary: { changes: [{}, {}] } }])
  answer("call", "allow_once")
  // Nothing that is left needs anybody's word.
  expect(await change("call", [created("Work/log")])).toMatchObject({ type: "apply" })
})

// The two names differ only in their digits, 1200 and 1201, and the approval still counts. A
// command that writes the time into a file name would otherwise miss its own approval when it runs
// again.
it("takes a new file that is called by the time for the one that was allowed", async () => {
  const { change } = openDesk()
  await change("call", [created("Notes/at-1200.txt")])
  answer("call", "allow_once")
  expect(await change("call", [created("Notes/at-1201.txt")])).toMatchObject({
    type: "approved_once"
  })
})

it("has no answer for a call with other arguments", async () => {
  const { change } = openDesk()
  const entries = [deleted("Work/a")]
  await change("call", entries)
  answer("call", "allow_once")
  // The record is found by its id, but the hash differs, so the answer is dropped and not handed
  // out. The earlier yes can't come back later for the first arguments either.
  expect(await change("call", entries, { argumentsHash: "2" })).toMatchObject({
    recordedAnswer: null,
    type: "awaiting_approval"
  })
})

it("tells the assistant of a no, in the person's words", async () => {
  const { change } = openDesk()
  const entries = [deleted("Work/a")]
  await change("call", entries)
  answer("call", "reject", { words: "Not that one" })
  const { recordedAnswer } = await change("call", entries)
  expect(recordedAnswer).toMatchObject({
    type: "rejected",
    words: "Not that one",
    approval: { approvalEnd: "refused_with_words" }
  })
})

// All four calls come from inside a program. The first three rows show that the data folder and
// the folder tiers still give their own verdicts then. Only `Work/a`, which has no tier of its own
// and would otherwise be asked about, ends as `inside_program`.
it.each([
  { when: "the app's own data", path: ".config/oska/settings.json", type: "oska_data_refused" },
  { when: "a folder that is only to be read", path: "Work/old/a", type: "read_only_refused" },
  { when: "a folder in which all is allowed", path: "Work/free/a", type: "apply" },
  { when: "a program that can't wait", path: "Work/a", type: "inside_program" }
])("asks nobody about $when", async ({ path, type }) => {
  const tiers = {
    [`${home}/Work/old`]: "read_only",
    [`${home}/Work/free`]: "auto_approve"
  } as const
  const { change } = openDesk({ tiers })
  expect(await change("call", [deleted(path)], { isInsideProgram: true })).toMatchObject({ type })
  expect(prompts.held).toEqual([])
})

it("asks in a folder in which all was allowed, once the organization allows that no more", async () => {
  const tiers = { [`${home}/Work`]: "auto_approve" } as const
  // The folder's tier is still `auto_approve`, and only the policy differs. A deletion there then
  // falls back to a prompt, as in an open folder without a tier.
  const { change } = openDesk({ tiers, isAutoApproveAllowed: false })
  expect(await change("call", [deleted("Work/a")])).toMatchObject({ type: "awaiting_approval" })
})

it("asks from the very next change on when somebody wants to be asked", async () => {
  const { change, mode } = openDesk()
  expect(await change("first", [created("Work/a")])).toMatchObject({ type: "apply" })
  // The desk is the same for both calls, so this holds only as long as it reads the mode for each
  // ruling and doesn't keep the one it started with.
  mode.current = APPROVAL_MODES.askAlways
  expect(await change("second", [created("Work/b")])).toMatchObject({ type: "awaiting_approval" })
})

it("asks about a protected file wherever it lies, and only for this once", async () => {
  const { change } = openDesk({ tiers: { [`${home}/Work`]: "auto_approve" } })
  // The whole folder is set to `auto_approve`, yet the protected entry is asked about. The prompt
  // has no option for the chat, so one yes can't cover later changes to such files.
  const entry = { ...created("Work/.env"), isProtected: true, protectedSide: "path" } as const
  expect(await change("call", [entry])).toMatchObject({ type: "awaiting_approval" })
  expect(prompts.held).toMatchObject([{ optionIds: ["allow_once", "reject"] }])
})

it("opens a folder for the chat, and answers all who ask for nothing else", async () => {
  const { change, opened } = openDesk()
  await change("first", [created("Notes/a")])
  await change("second", [created("Notes/sub/b")])
  await change("deleting", [deleted("Notes/c")])
  // This desk is for another chat but asks through the same list, so the answer below could reach
  // its prompt if chats were not compared.
  await openDesk({ chat: otherChat }).change("elsewhere", [created("Notes/d")])
  expect(prompts.held[0]).toMatchObject({
    optionIds: ["allow_once", "allow_for_chat", "reject"],
    chatFolders: ["~/Notes"]
  })
  // Answers `second` as well, whose folder lies within `~/Notes`. It leaves `deleting` open
  // because that call deletes, and `elsewhere` because it belongs to another chat.
  answer("first", "allow_for_chat")
  expect(
    prompts.held.filter(({ answeredAt }) => answeredAt === null).map((held) => held.toolCallId)
  ).toEqual(["deleting", "elsewhere"])

  const { type, addFolders } = await change("first", [created("Notes/a")])
  expect(type).toBe("approved_for_chat")
  // The verdict alone opens nothing. The folder is opened when `addFolders` is called, which gives
  // back the paths.
  expect(opened).toEqual([])
  expect(await addFolders?.()).toEqual([`${home}/Notes`])
  // Covered, and looked at again.
  expect(await change("second", [created("Notes/sub/b")])).toMatchObject({ type: "apply" })
})

it("drops an answer for the chat that no longer covers another call", async () => {
  const { change } = openDesk()
  await change("first", [created("Notes/a")])
  await change("second", [created("Notes/b")])
  answer("first", "allow_for_chat")
  // `second` was covered while it only created a file. It comes back with a deletion, which an
  // answer given to another prompt doesn't cover, so the person is asked after all.
  expect(await change("second", [deleted("Notes/b")])).toMatchObject({ type: "awaiting_approval" })
})

it("opens nothing for a project that the chat has left", async () => {
  const { change, opened, project } = openDesk({ projectId: "p" })
  const entries = [created("Notes/a")]
  await change("call", entries)
  answer("call", "allow_for_project")
  const { type, addFolders } = await change("call", entries)
  // The project changes between the verdict and the opening. The approval still stands as a
  // verdict, but `addFolders` compares the project when it runs and gives an empty list instead of
  // failing.
  project.current = "other"
  expect(type).toBe("approved_for_project")
  expect(await addFolders?.()).toEqual([])
  expect(opened).toEqual([])
})

it("lets the files be read that the person has seen, and no others", async () => {
  const { read, approvedFiles } = openDesk()
  // Two files in one call make one prompt: the first becomes its `path`, the second goes to
  // `otherPaths`.
  expect((await read("call", ".env", "key.pem")).verdict).toEqual({ type: "awaiting_approval" })
  expect(prompts.held).toMatchObject([{ path: "~/Work/.env", otherPaths: ["~/Work/key.pem"] }])
  answer("call", "allow_once")
  // The call comes back for a file that the prompt never showed. The approval is recorded for the
  // two files that were asked about, and `.env.local` is declined.
  const { recordedAnswer, verdict } = await read("call", ".env.local")
  expect(recordedAnswer).toMatchObject({ type: "read_allowed" })
  expect(approvedFiles).toEqual([`${home}/Work/.env`, `${home}/Work/key.pem`])
  expect(verdict).toMatchObject({ type: "read_declined" })

  await read("denied", ".env")
  answer("denied", "reject")
  expect((await read("denied", ".env")).recordedAnswer).toMatchObject({
    type: "read_denied",
    files: [`${home}/Work/.env`]
  })
  // With no page to show the question, waiting for an answer would be pointless, so the verdict is
  // `undecided` and not `awaiting_approval`.
  prompts.setCanShowReadPrompts(false)
  expect((await read("unseen", ".env")).verdict).toEqual({ type: "undecided" })
})

it("asks again after a restart, and only whom it has asked before", async () => {
  await openDesk().change("call", [deleted("Work/a")])
  answer("call", "allow_once")
  // The yes given just before is lost on purpose: the file keeps questions with their answers set
  // to null, so the restored prompt is open again.
  prompts = startApp()
  expect(prompts.held).toMatchObject([{ toolCallId: "call", answeredAt: null }])
  prompts.setOwner({ ...owner, userId: "ben" })
  expect(prompts.held).toEqual([])
  // The desk still works for ada while ben is signed in. Her new question is kept but not shown,
  // and appears after `call` once she is back, in the order of asking.
  await openDesk().change("next", [deleted("Work/b")])
  prompts.setOwner(owner)
  expect(prompts.held.map(({ toolCallId }) => toolCallId)).toEqual(["call", "next"])
  expect(await openDesk().change("call", [deleted("Work/a")])).toMatchObject({
    type: "awaiting_approval"
  })
})

it("starts without prompts when their file is damaged", () => {
  // A lone brace is no valid JSON. The second start reads it when the owner is set, and has to end
  // with an empty list, not an error.
  writeFileSync(join(folder, "approval-prompts.json"), "{")
  expect(startApp().held).toEqual([])
})

it("moves a draft's questions to its chat, where they can be answered and closed", async () => {
  const { change } = openDesk({ chat: draft })
  await change("first", [created("Notes/a")])
  await change("second", [created("Notes/b")])
  // Nobody knows yet whose answer it is.
  answer("first", "allow_for_chat")
  expect(prompts.held.map(({ answeredAt }) => answeredAt === null)).toEqual([false, true])
  expect(prompts.hasWaitingApprovalPrompt(chat.chatId)).toBe(false)
  // Both prompts get the chat's id, the answered one too. Until then no chat id matches them,
  // which is why the check above finds none.
  prompts.assignApprovalPromptsToChat({ ...draft, ...chat })
  expect(prompts.hasWaitingApprovalPrompt(chat.chatId)).toBe(true)
  // The order matters: closing calls also removes prompts that still belong to a draft, whichever
  // chat asks for it. Only after the move does another chat's id leave them alone.
  prompts.closeCalls({ ...otherChat, toolCallIds: ["first", "second"] })
  expect(prompts.held).toHaveLength(2)
  prompts.closeCalls({ ...chat, toolCallIds: ["first"] })
  expect(prompts.held).toMatchObject([{ toolCallId: "second", chat }])
})

it("asks anew when the service did not take the answer", async () => {
  const { change } = openDesk()
  await change("call", [deleted("Work/a")])
  const follower = vi.fn()
  prompts.follow(follower)
  answer("call", "allow_once")
  const { promptId, answeredAt } = prompts.held[0]!
  // An answer is named by its prompt and its time together. One millisecond off matches nothing,
  // so a late message about an earlier answer can't clear a newer one.
  prompts.clearAnswers([{ promptId, answeredAt: answeredAt! - 1 }])
  expect(prompts.held).toMatchObject([{ answeredAt }])
  prompts.clearAnswers([{ promptId, answeredAt: answeredAt! }])
  expect(follower).toHaveBeenLastCalledWith([expect.objectContaining({ answeredAt: null })])
})

// Here a real files layer calls the desk, and real files are deleted. The pattern is matched anew
// on each run: the yes was for `plan.md` alone, so once `late.md` is there the call has to wait
// again and neither file may go. The prompt file in the same folder doesn't end in `.md` and stays
// out of it.
it("has the files layer wait for the person, and change what they have allowed", async () => {
  const layer = await openFilesLayer({ folder, host: openDesk().desk })
  const [plan, late] = [join(folder, "plan.md"), join(folder, "late.md")]
  writeFileSync(plan, "plan")
  const remove = () =>
    layer.call("bash", { command: "rm /local-mount/*.md" }, { toolCallId: "call" })
  expect(await remove()).toMatchObject({ isError: true })
  answer("call", "allow_once")
  writeFileSync(late, "written meanwhile")
  expect(await remove()).toMatchObject({ isError: true })
  expect([plan, late].map(existsSync)).toEqual([true, true])
  answer("call", "allow_once")
  expect(await remove()).not.toMatchObject({ isError: true })
  expect([plan, late].map(existsSync)).toEqual([false, false])
  await layer.close()
})

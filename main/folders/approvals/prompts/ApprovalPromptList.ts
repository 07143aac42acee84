import { Option, Schema } from "effect"
import { join } from "node:path"
import type {
  AnsweredPrompt,
  ApprovalPromptAnswer,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { isSameChat, toChatId } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { SettingsStore } from "../../../base/settings/index.ts"
import { removeUnfinished } from "../../../base/storage/index.ts"
import { logFault, type Logger } from "../../../base/telemetry/index.ts"
import {
  type CallToAnswer,
  clearAnswers,
  isSameCall,
  restoreRecords,
  takeAnswer,
  writeAnswer
} from "./answers.ts"
import { type AnsweredRecord, ApprovalRecord, toHeldPrompt } from "./ApprovalRecord.ts"

const STORE_NAME = "approval-prompts"
/** Of chats that nobody has opened since, some are never answered nor closed. */
const MAX_STORED_PROMPTS = 200

type Records = readonly ApprovalRecord[]
type Held = readonly HeldApprovalPrompt[]

/**
 * The questions about the files of this machine that wait for somebody, and their answers until the calls come
 * for them. The questions are kept in a file of their own: who was asked before the app ended is asked again.
 */
export class ApprovalPromptList {
  #file: SettingsStore
  #records: Records = []
  /** Whose prompts are shown. */
  #owner: FolderAccessOwner | null = null
  #followers = new Listeners<[held: Held]>(logFault)
  #canShowReadPrompts = false

  constructor({ folder, log }: { readonly folder: string; readonly log: Logger }) {
    const path = join(folder, `${STORE_NAME}.json`)
    try {
      removeUnfinished(path)
    } catch (error) {
      log.warn("approval_prompt_store_cleanup_failed", { error })
    }
    this.#file = new SettingsStore(path)
  }

  /** In the order in which they were asked. Nobody sees what another account was asked. */
  get held(): Held {
    const owner = this.#owner
    return owner === null
      ? []
      : this.#records.filter((record) => isSameOwner(record.owner, owner)).map(toHeldPrompt)
  }

  /** Tells the whole list after each change. Gives the function that ends it. */
  follow(follower: (held: Held) => void): () => void {
    return this.#followers.subscribe(follower)
  }

  /** Whether a page is there that shows questions about reading. */
  get canShowReadPrompts(): boolean {
    return this.#canShowReadPrompts
  }

  setCanShowReadPrompts(canShow: boolean): void {
    this.#canShowReadPrompts = canShow
  }

  /** Somebody has signed in, or out. */
  setOwner(owner: FolderAccessOwner | null): void {
    if (owner === this.#owner || (owner && this.#owner && isSameOwner(owner, this.#owner))) return
    this.#owner = owner
    if (owner !== null) this.#records = restoreRecords(this.#records, this.#readStored(), owner)
    this.#tell()
  }

  /** Asks, unless the same is being asked already: what the person is just writing stays. */
  ask(record: ApprovalRecord): void {
    const isSameQuestion = (known: ApprovalRecord) =>
      known.answer === null &&
      isSameCall(known.call, record.call) &&
      isSameOwner(known.owner, record.owner) &&
      isSameChat(known.prompt.chat, record.prompt.chat) &&
      known.prompt.optionIds.join() === record.prompt.optionIds.join() &&
      known.shownChangesDigest === record.shownChangesDigest &&
      known.askedProtectedFiles?.join("\0") === record.askedProtectedFiles?.join("\0")
    if (this.#records.some(isSameQuestion)) return
    const others = this.#records.filter(({ call }) => call.toolCallId !== record.call.toolCallId)
    this.#change([...others, record])
  }

  /** False when no prompt took the answer. */
  answer(answer: ApprovalPromptAnswer): boolean {
    const isShown = this.held.some(({ promptId }) => promptId === answer.promptId)
    const records = isShown ? writeAnswer(this.#records, answer, Date.now()) : null
    if (records !== null) this.#change(records)
    return records !== null
  }

  clearAnswers(answers: readonly AnsweredPrompt[]): void {
    this.#change(clearAnswers(this.#records, answers))
  }

  /** The prompt was asked in a draft, which is this chat now. */
  refile({ promptId, chatId }: { readonly promptId: string; readonly chatId: string }): void {
    this.#moveToChat(
      ({ prompt }) => prompt.promptId === promptId && toChatId(prompt.chat) === null,
      chatId
    )
  }

  closeCalls({
    chatId,
    toolCallIds
  }: {
    readonly chatId: string
    readonly toolCallIds: readonly string[]
  }): void {
    const closed = new Set(toolCallIds)
    this.#change(
      this.#records.filter(({ prompt, call }) => {
        const ofChat = toChatId(prompt.chat)
        return !closed.has(call.toolCallId) || (ofChat !== null && ofChat !== chatId)
      })
    )
  }

  /** The answer to a call that comes again. Null when there is none: then the person is asked. */
  takeRecordedAnswer(call: CallToAnswer, owner: FolderAccessOwner): AnsweredRecord | null {
    const { records, taken } = takeAnswer(this.#records, call, owner)
    if (records !== this.#records) this.#change(records)
    return taken
  }

  hasWaitingApprovalPrompt(chatId: string): boolean {
    return this.#records.some(({ prompt }) => toChatId(prompt.chat) === chatId)
  }

  assignApprovalPromptsToChat({
    draftKey,
    chatId
  }: {
    readonly draftKey: string
    readonly chatId: string
  }): void {
    this.#moveToChat(({ prompt }) => isSameChat(prompt.chat, { draftKey }), chatId)
  }

  #moveToChat(isMoved: (record: ApprovalRecord) => boolean, chatId: string): void {
    if (!this.#records.some(isMoved)) return
    this.#change(
      this.#records.map((record) =>
        isMoved(record) ? { ...record, prompt: { ...record.prompt, chat: { chatId } } } : record
      )
    )
  }

  #change(records: Records): void {
    const before = this.#records
    const isSame =
      records.length === before.length && records.every((record, index) => record === before[index])
    if (isSame) return
    this.#records = records
    this.#store(before)
    this.#tell()
  }

  #tell(): void {
    const { held } = this
    this.#followers.tell(held)
  }

  /** Others may have been asked in earlier runs, and not signed in since. */
  #store(before: Records): void {
    const known = new Set([...before, ...this.#records].map(({ call }) => call.toolCallId))
    const others = this.#readStored().filter(({ call }) => !known.has(call.toolCallId))
    const kept = [...others, ...this.#records].slice(-MAX_STORED_PROMPTS)
    this.#file.setSetting(
      "prompts",
      // An answer is for the run of the app in which it was given.
      Object.fromEntries(
        kept.map((record) => [record.call.toolCallId, { ...record, answer: null }])
      )
    )
  }

  #readStored(): Records {
    const prompts = this.#file.getSetting("prompts")
    return Object.values(isRecord(prompts) ? prompts : {}).flatMap((record) =>
      Option.toArray(decodeRecord(record))
    )
  }
}

const decodeRecord = Schema.decodeUnknownOption(ApprovalRecord)

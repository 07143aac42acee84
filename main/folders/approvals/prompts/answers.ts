import type {
  AnsweredPrompt,
  ApprovalPromptAnswer
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { isSameChat, toChatId } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { isCanonicalPathAtOrUnder } from "../../mount-paths/index.ts"
import { type AnsweredRecord, type ApprovalRecord, isCovering } from "./ApprovalRecord.ts"

type Records = readonly ApprovalRecord[]

/** A call of the assistant's, as it comes again once the person has answered. */
export interface CallToAnswer {
  readonly toolCallId: string
  readonly toolName: string
  readonly argumentsHash: string
}

/** Null when no prompt takes the answer: it has gone, has one already, or doesn't offer this one. */
export function writeAnswer(
  records: Records,
  { promptId, optionId, words }: ApprovalPromptAnswer,
  answeredAt: number
): Records | null {
  const asked = records.find(({ prompt }) => prompt.promptId === promptId)
  if (!asked || asked.answer !== null || !asked.prompt.optionIds.includes(optionId)) return null
  const answer = { optionId, answeredAt, ...(words !== undefined && { words }) }
  const answered = { ...asked, answer }
  return records.map((record) => (record === asked ? answered : coverBy(answered, record)))
}

/** An answer that opens folders for the chat also answers those who ask for nothing but these folders. */
function coverBy(answered: AnsweredRecord, record: ApprovalRecord): ApprovalRecord {
  const { answer, offered, owner, prompt } = answered
  const isForChat = !isCovering(answer) && answer.optionId === "allow_for_chat"
  // A draft's answer reaches no other prompt: nobody can tell yet whose chat it becomes.
  if (!isForChat || offered === null || toChatId(prompt.chat) === null) return record
  const canBeCovered =
    record.answer === null &&
    record.offered !== null &&
    !record.approval.reasons.hasDeletes &&
    isSameChat(record.prompt.chat, prompt.chat) &&
    isSameOwner(record.owner, owner)
  if (!canBeCovered) return record
  const folders = offered.folders.map(({ absolutePath }) => absolutePath)
  const isWithin = record.offered.folders.every(({ absolutePath }) =>
    folders.some((folder) => isCanonicalPathAtOrUnder(absolutePath, folder))
  )
  if (!isWithin) return record
  const { answeredAt } = answer
  return { ...record, answer: { coveringPromptId: prompt.promptId, folders, answeredAt } }
}

/** The person is asked again, also where such an answer has counted for other prompts. */
export function clearAnswers(records: Records, answers: readonly AnsweredPrompt[]): Records {
  const cleared = new Set(answers.map(toAnswerKey))
  return records.map((record) => {
    const { answer, prompt } = record
    if (answer === null) return record
    const { answeredAt } = answer
    const answeredBy = isCovering(answer)
      ? [prompt.promptId, answer.coveringPromptId]
      : [prompt.promptId]
    const isCleared = answeredBy.some((promptId) =>
      cleared.has(toAnswerKey({ promptId, answeredAt }))
    )
    return isCleared ? { ...record, answer: null } : record
  })
}

function toAnswerKey({ promptId, answeredAt }: AnsweredPrompt): string {
  return `${answeredAt} ${promptId}`
}

/** Each answer is taken once. One that was given for other arguments is gone, too. */
export function takeAnswer(
  records: Records,
  call: CallToAnswer,
  owner: FolderAccessOwner
): { readonly records: Records; readonly taken: AnsweredRecord | null } {
  const record = records.find((each) => each.call.toolCallId === call.toolCallId)
  if (!record || !isAnswered(record) || !isSameOwner(record.owner, owner)) {
    return { records, taken: null }
  }
  return {
    records: records.filter((each) => each !== record),
    taken: isSameCall(record.call, call) ? record : null
  }
}

export function isSameCall(one: CallToAnswer, other: CallToAnswer): boolean {
  return (
    one.toolCallId === other.toolCallId &&
    one.toolName === other.toolName &&
    one.argumentsHash === other.argumentsHash
  )
}

function isAnswered(record: ApprovalRecord): record is AnsweredRecord {
  return record.answer !== null
}

/** Brings back what somebody was asked before the app ended. Their answers of that time count no more. */
export function restoreRecords(
  records: Records,
  stored: Records,
  owner: FolderAccessOwner
): Records {
  const known = new Set(records.map(({ call }) => call.toolCallId))
  const missing = stored.filter(
    (record) => isSameOwner(record.owner, owner) && !known.has(record.call.toolCallId)
  )
  const restored = Array.from(missing, (record) => ({
    ...record,
    answer: null,
    isRestored: true as const
  }))
  return restored.length === 0
    ? records
    : [...records, ...restored].toSorted((one, other) => one.askedAt - other.askedAt)
}

/*
 * Turns an exchange of messages with the host into promises. A question is posted with a fresh
 * `requestId` while its resolver waits in a map, and `receive` finds that resolver by the id that
 * the answer carries. Added folders are matched by `callId` instead, and a report expects no
 * answer. Whoever owns the port has to hand incoming messages to `receive`, since nothing here
 * listens to the port itself.
 */
import type {
  MessageFromFilesLayer,
  MessageToFilesLayer,
  Verdict
} from "#shared/desktop/files-layer/messages.ts"
import type { HostPort } from "./createParentPortTransport.ts"

type Sent<Kind extends MessageFromFilesLayer["kind"]> = Extract<
  MessageFromFilesLayer,
  { readonly kind: Kind }
>
type Answer<Kind extends MessageToFilesLayer["kind"]> = Extract<
  MessageToFilesLayer,
  { readonly kind: Kind }
>
/** What is asked, without what the exchange itself adds. */
type Question<Kind extends MessageFromFilesLayer["kind"]> = Omit<Sent<Kind>, "kind" | "requestId">

export type ChangeSetQuestion = Question<"change_set">
export type ProtectedReadsQuestion = Question<"protected_reads">
export type ChangeSetReport = Omit<Sent<"change_set_report">, "kind">

/** What only the main process can do or decide. */
export interface HostRequests {
  readonly ruleOnChangeSet: (question: ChangeSetQuestion) => Promise<Verdict>
  readonly ruleOnProtectedReads: (question: ProtectedReadsQuestion) => Promise<Verdict>
  readonly upload: (question: Question<"upload">) => Promise<Answer<"uploaded">["outcome"]>
  readonly moveToTrash: (question: Question<"trash">) => Promise<Answer<"trashed">["outcome"]>
  readonly download: (
    question: Question<"download">
  ) => Promise<Pick<Answer<"downloaded">, "outcome" | "files">>
  readonly reportChangeSet: (report: ChangeSetReport) => void
  /** The folders that the host opened after an approval for more than one call; it tells them once the changes stand. */
  readonly foldersAddedAfter: (callId: number) => Promise<readonly string[]>
}

export interface HostRequestsHandle {
  readonly requests: HostRequests
  /** Takes an answer of the host's. False when the message is none. */
  readonly receive: (message: MessageToFilesLayer) => boolean
}

export function createHostRequests(port: HostPort): HostRequestsHandle {
  // Answers of all kinds share this map, hence `never`. The kind isn't compared on arrival: an
  // answer is matched by its id alone.
  const waiting = new Map<number, (answer: never) => void>()
  const waitingForFolders = new Map<number, (folders: readonly string[]) => void>()
  // One counter serves every kind of question, so no two that wait have the same id. The first is
  // 1.
  let lastId = 0

  function ask<Kind extends MessageToFilesLayer["kind"]>(
    toMessage: (requestId: number) => MessageFromFilesLayer
  ): Promise<Answer<Kind>> {
    return new Promise((resolve) => {
      const requestId = ++lastId
      // Stored before the message goes out, so that even an answer that comes at once finds its
      // resolver.
      waiting.set(requestId, resolve)
      port.post(toMessage(requestId))
    })
  }

  return {
    requests: {
      async ruleOnChangeSet(question) {
        const answer = await ask<"ruled">((requestId) => ({
          kind: "change_set",
          requestId,
          ...question
        }))
        return answer.verdict
      },
      async ruleOnProtectedReads(question) {
        const answer = await ask<"ruled">((requestId) => ({
          kind: "protected_reads",
          requestId,
          ...question
        }))
        return answer.verdict
      },
      async upload(question) {
        const answer = await ask<"uploaded">((requestId) => ({
          kind: "upload",
          requestId,
          ...question
        }))
        return answer.outcome
      },
      async moveToTrash(question) {
        const answer = await ask<"trashed">((requestId) => ({
          kind: "trash",
          requestId,
          ...question
        }))
        return answer.outcome
      },
      download: (question) =>
        ask<"downloaded">((requestId) => ({ kind: "download", requestId, ...question })),
      reportChangeSet: (report) => port.post({ kind: "change_set_report", ...report }),
      // Posts nothing, as the host tells this by itself. It has to be called before the notice
      // arrives, because one that nobody waits for is dropped. There is room for one wait per
      // `callId`.
      foldersAddedAfter: (callId) =>
        new Promise((resolve) => void waitingForFolders.set(callId, resolve))
    },
    receive(message) {
      if (message.kind === "change_set_folders_added") {
        waitingForFolders.get(message.callId)?.(message.folders)
        waitingForFolders.delete(message.callId)
        return true
      }
      // True means that the message has the form of an answer, not that somebody was still waiting
      // for it.
      if (!("requestId" in message)) return false
      waiting.get(message.requestId)?.(message as never)
      waiting.delete(message.requestId)
      return true
    }
  }
}

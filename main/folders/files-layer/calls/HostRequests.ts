/*
 * Lets the files layer put questions to the host over a message port and await the answers as
 * promises. Each question gets a number and leaves its resolver in a map; receive finds the
 * resolver by the number in the answer and settles the promise. Folders added after an approval
 * are awaited by call id instead, and reports go out without any answer. Whoever owns the port has
 * to pass incoming messages to receive, or nothing settles.
 */
import type {
  FromFilesLayer,
  MessageFromFilesLayer,
  MessageToFilesLayer,
  ToFilesLayer,
  Verdict
} from "#shared/desktop/files-layer/messages.ts"
import type { HostPort } from "./createParentPortTransport.ts"

/** What is asked, without what the exchange itself adds. */
type Question<Kind extends MessageFromFilesLayer["kind"]> = Omit<
  FromFilesLayer<Kind>,
  "kind" | "requestId"
>

/** Those that the host answers, by the number that goes along. */
type AskingKind = "change_set" | "protected_reads" | "upload" | "trash" | "download"
/**
 * Mapped kind by kind into a union, so each kind stays tied to its own fields; Omit on the whole
 * union would keep only the fields they share.
 */
type Asking = { [Kind in AskingKind]: Omit<FromFilesLayer<Kind>, "requestId"> }[AskingKind]

export type ChangeSetReport = Omit<FromFilesLayer<"change_set_report">, "kind">

/** What only the main process can do or decide. */
export interface HostRequests {
  readonly ruleOnChangeSet: (question: Question<"change_set">) => Promise<Verdict>
  readonly ruleOnProtectedReads: (question: Question<"protected_reads">) => Promise<Verdict>
  readonly upload: (question: Question<"upload">) => Promise<ToFilesLayer<"uploaded">["outcome"]>
  readonly moveToTrash: (question: Question<"trash">) => Promise<ToFilesLayer<"trashed">["outcome"]>
  readonly download: (
    question: Question<"download">
  ) => Promise<Pick<ToFilesLayer<"downloaded">, "outcome" | "files">>
  readonly reportChangeSet: (report: ChangeSetReport) => void
  /** The folders that the host opened after an approval for more than one call; it tells them once the changes stand. */
  readonly foldersAddedAfter: (callId: number) => Promise<readonly string[]>
}

export interface HostRequestsHandle {
  readonly requests: HostRequests
  /** Takes an answer of the host's. */
  readonly receive: (message: MessageToFilesLayer) => void
}

export function createHostRequests(port: HostPort): HostRequestsHandle {
  // The resolvers take different answers, so the parameter is never and receive has to cast. An
  // answer is matched by number alone, without a check of its kind.
  const waiting = new Map<number, (answer: never) => void>()
  const waitingForFolders = new Map<number, (folders: readonly string[]) => void>()
  let lastId = 0

  function ask<Kind extends MessageToFilesLayer["kind"]>(
    question: Asking
  ): Promise<ToFilesLayer<Kind>> {
    return new Promise((resolve) => {
      const requestId = ++lastId
      // Set before the post, so that even an answer given at once finds its resolver.
      waiting.set(requestId, resolve)
      port.post({ ...question, requestId })
    })
  }

  return {
    requests: {
      ruleOnChangeSet: async (question) =>
        (await ask<"ruled">({ kind: "change_set", ...question })).verdict,
      ruleOnProtectedReads: async (question) =>
        (await ask<"ruled">({ kind: "protected_reads", ...question })).verdict,
      upload: async (question) => (await ask<"uploaded">({ kind: "upload", ...question })).outcome,
      moveToTrash: async (question) =>
        (await ask<"trashed">({ kind: "trash", ...question })).outcome,
      download: (question) => ask<"downloaded">({ kind: "download", ...question }),
      reportChangeSet: (report) => port.post({ kind: "change_set_report", ...report }),
      // Posts nothing and only waits. It has to be called before the host's message comes in, as
      // one that finds nobody waiting is dropped. A second wait for the same call id takes the
      // place of the first.
      foldersAddedAfter: (callId) =>
        new Promise((resolve) => void waitingForFolders.set(callId, resolve))
    },
    receive(message) {
      if (message.kind === "change_set_folders_added") {
        waitingForFolders.get(message.callId)?.(message.folders)
        waitingForFolders.delete(message.callId)
      } else if ("requestId" in message) {
        // An unknown number is ignored. The entry is deleted afterwards, so a repeated answer does
        // nothing and the map does not grow.
        waiting.get(message.requestId)?.(message as never)
        waiting.delete(message.requestId)
      }
    }
  }
}

import type {
  FromFilesLayer,
  MessageFromFilesLayer,
  MessageToFilesLayer,
  ReadRules
} from "#shared/desktop/files-layer/messages.ts"
import { describeProcessFailure } from "#shared/helpers/values/describeProcessFailure.ts"
import {
  answerForStoppedFilesLayer,
  type FilesLayerStop,
  isRequest,
  isResponse,
  type JsonRpcMessage
} from "../files-layer/index.ts"
import { recoverCutApplies } from "../folder-undo/index.ts"
import { afterTakingBack, createApplies } from "./Applies.ts"
import { createChangeSetDesk } from "./createChangeSetDesk.ts"
import { createRelay } from "./createRelay.ts"
import { createFailureReports, type SharedFailure, shareFailure } from "./FailureReports.ts"
import type { FilesLayerHostOptions, FilesLayerProcess } from "./hostInterfaces.ts"
import { Requests } from "./Requests.ts"
import { type Pulse, watchPulse } from "./watchPulse.ts"
import { WorkerServices } from "./WorkerServices.ts"

/** The files layer, as whoever speaks MCP with it has it. */
export interface FilesLayerProcessTransport {
  /** Resolves when the process serves. */
  readonly start: () => Promise<void>
  /** Resolves when the message is on its way, or answered here. */
  readonly send: (message: JsonRpcMessage) => Promise<void>
  /** For good. */
  readonly close: () => Promise<void>
  /** Files of the disk that the user lets the assistant read. */
  readonly setApprovedProtectedFiles: (files: readonly string[]) => void
  readonly setAuthorizedFolders: (folders: readonly string[]) => void
  /** For all calls that come later. */
  readonly setReadRules: (rules: ReadRules) => void
  onmessage?: ((message: JsonRpcMessage) => void) | undefined
  onclose?: (() => void) | undefined
}

/** "stopped" answers for the process; "closed" has nobody left to answer. Neither has a way back. */
type Phase = "idle" | "starting" | "running" | "stopped" | "closed"

type Handlers = {
  readonly [Kind in MessageFromFilesLayer["kind"]]: (
    message: FromFilesLayer<Kind>
  ) => void | Promise<void>
}

export function createFilesLayerProcessTransport(
  options: FilesLayerHostOptions
): FilesLayerProcessTransport {
  const { folderPath, undoFolder, log, readRequestIds } = options
  const reports = createFailureReports(options)
  const services = new WorkerServices(options)
  const requests = new Requests()
  const readChatId = () => readRequestIds().chatId
  const applies = createApplies({ undoFolder, mountedRoot: folderPath, readChatId, log })
  const started = Promise.withResolvers<void>()
  // Only who has called `start` needs to hear of it.
  started.promise.catch(() => {})

  let phase: Phase = "idle"
  /** Null before the process starts, and when it has gone. */
  let child: FilesLayerProcess | null = null
  let pulse: Pulse | null = null
  let stop: FilesLayerStop = "ended"
  let lastFailure: { readonly errorType: string; readonly shared: SharedFailure } | null = null
  let { approvedProtectedFiles } = options
  /** Null while those of the inputs hold. */
  let authorizedFolders: readonly string[] | null = null
  let readRules: ReadRules | null = null

  const post = (message: MessageToFilesLayer): void => child?.post(message)
  const deliver = (message: JsonRpcMessage): void => transport.onmessage?.(message)
  const isAlive = (): boolean => phase === "starting" || phase === "running"
  const isRunning = (): boolean => phase === "running" && child !== null
  const desk = createChangeSetDesk({ options, requests, applies, services, post, isRunning })

  const handlers: Handlers = {
    started() {
      if (phase !== "starting") return
      phase = "running"
      started.resolve()
    },
    pong: () => pulse?.answered(),
    async mcp({ message }) {
      // The last words of a process that was ended: all of its calls have been answered in its place.
      if (phase === "stopped") return
      if (!isResponse(message)) {
        deliver(message)
        return
      }
      const answer = requests.answer(message)
      // One that tells of changes waits until they are filed, or taken back.
      await desk.afterSettling(message.id)
      if (phase !== "closed") deliver(answer)
    },
    crashed(failure) {
      const { errorType } = failure
      if (errorType === "unhandled_rejection") reports.reportRejection(failure)
      else lastFailure = { errorType, shared: shareFailure(failure) }
    },
    change_set: desk.ruleOnChangeSet,
    protected_reads: desk.ruleOnProtectedReads,
    change_set_report: desk.takeReport,
    async upload(message) {
      const { requestId, callId } = message
      const outcome = await services.upload(message, requests.get(callId))
      post({ kind: "uploaded", requestId, outcome })
    },
    async download({ requestId, callId }) {
      const downloaded = await services.download(callId, requests.get(callId))
      post({ kind: "downloaded", requestId, ...downloaded })
    },
    async trash(message) {
      const outcome = await services.moveToTrash(message)
      post({ kind: "trashed", requestId: message.requestId, outcome })
    }
  }

  function launch(): void {
    try {
      child = options.fork()
    } catch (error) {
      reports.reportStartFailure("fork_failed", describeProcessFailure(error))
      markStopped("ended")
      return
    }
    child
      .on("spawn", onSpawn)
      .on("message", (content) => {
        const message = content as MessageFromFilesLayer
        // The kind picks the handler that takes this very message, which the compiler can't follow.
        void handlers[message.kind](message as never)
      })
      .on("error", ({ type, location }) => {
        const failure = { errorName: type, ...(location !== null && { errorCode: location }) }
        lastFailure = { errorType: "fatal_error", shared: shareFailure(failure) }
      })
      .on("exit", (exitCode) => void onExit(exitCode))
  }

  function onSpawn(): void {
    if (phase !== "starting") {
      child?.kill()
      return
    }
    post({
      kind: "start",
      folderPath,
      approvedProtectedFiles,
      ...(undoFolder !== undefined && { undoFolder }),
      inputs: { ...options.inputs, ...(authorizedFolders && { authorizedFolders }), ...readRules }
    })
    pulse = watchPulse({ ping: () => post({ kind: "ping" }), onSilence })
  }

  function onSilence(unansweredPings: number): void {
    reportStop(
      "Files Layer process stopped answering",
      { unansweredPings },
      { failure: "files_layer_unresponsive", unanswered_ping_count: unansweredPings }
    )
    markStopped(process.platform === "win32" ? "unresponsive_on_windows" : "unresponsive")
    child?.kill()
  }

  async function onExit(exitCode: number): Promise<void> {
    child = null
    const takenBack = applies.settleAll()
    if (!isAlive()) return
    reportStop(
      "Files Layer process exited unexpectedly",
      {
        exitCode,
        ...(lastFailure && { errorType: lastFailure.errorType, ...lastFailure.shared.details })
      },
      {
        failure: "files_layer_exited",
        exit_code: exitCode,
        ...(lastFailure && {
          error_type: lastFailure.errorType,
          error_code: lastFailure.shared.eventCode
        })
      }
    )
    // The assistant hears of it when the folders are as they were.
    await takenBack
    if (isAlive()) markStopped("ended")
  }

  function reportStop(title: string, details: object, event: object): void {
    const pendingCalls = requests.count
    reports.reportStop(
      title,
      { ...details, pendingCalls, ...requests.describeOldestCall() },
      { ...event, pending_call_count: pendingCalls }
    )
  }

  function markStopped(reason: FilesLayerStop): void {
    phase = "stopped"
    stop = reason
    pulse?.stop()
    services.abortAll()
    started.reject(new Error("The Files Layer process stopped before it started."))
    for (const answer of requests.answerAllAsStopped(reason)) deliver(answer)
  }

  const transport: FilesLayerProcessTransport = {
    async start() {
      if (phase !== "idle") throw new Error("The Files Layer process was already started.")
      phase = "starting"
      // Nobody builds on what is on its way back, or what an earlier end of the app has cut off.
      await afterTakingBack()
      if (undoFolder !== undefined) {
        await recoverCutApplies(undoFolder).catch((error: unknown) =>
          log.warn("Local Folder recovery failed", { error })
        )
      }
      if (phase === "starting") launch()
      await started.promise
    },
    send: createRelay({
      options,
      requests,
      deliver,
      pass(message, file) {
        if (phase === "stopped") {
          if (isRequest(message)) deliver(answerForStoppedFilesLayer(message, stop))
          return
        }
        if (phase !== "running") throw new Error("The Files Layer process isn't running.")
        if (file()) post({ kind: "mcp", message })
      },
      canTakeAnswers: isRunning,
      onCancelled(id) {
        services.abort(id)
        applies.cancel(id)
      }
    }),
    close() {
      if (phase === "closed") return Promise.resolve()
      const wasAlive = isAlive()
      phase = "closed"
      pulse?.stop()
      services.abortAll()
      requests.clear()
      started.reject(new Error("The Files Layer process was closed."))
      if (wasAlive) child?.kill()
      transport.onclose?.()
      return Promise.resolve()
    },
    setApprovedProtectedFiles(files) {
      approvedProtectedFiles = files
      // Before its start the process gets them with the start, and the folders as well.
      if (pulse && isAlive()) post({ kind: "approved_protected_files", approvedProtectedFiles })
    },
    setAuthorizedFolders(folders) {
      authorizedFolders = folders
      if (pulse && isAlive()) post({ kind: "authorized_folders", folders })
    },
    setReadRules(rules) {
      readRules = rules
      if (pulse && isAlive()) post({ kind: "read_rules", rules })
    }
  }
  return transport
}

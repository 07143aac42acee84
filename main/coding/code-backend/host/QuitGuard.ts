import type { Preventable } from "#desktop-shell"
import type { ResultOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { LeftAccount } from "#shared/desktop/code-settings/rpc.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const READ_BEFORE_QUIT_TIMEOUT_MS = 2000
const LISTING_POLL_MS = 100
/** With the time for reading, the app ends within ten seconds, whatever the runtime does. */
const STOP_TIMEOUT_MS = 8000

const logger = getLogger("CodeLocal")

type TurnsInFlight = ResultOf<"session/turnsInFlight/read">
type Stopped = ResultOf<"session/turnsInFlight/interrupt">
export type RunningTask = TurnsInFlight["sessions"][number]
/** Any other value asks. */
export type QuitRunningTasks = "stop" | "resume" | "ask"
type QuitDecision =
  | { readonly type: "quit" | "keep_open" }
  | { readonly type: "stop"; readonly source: "remembered" | "dialog" }

export interface QuitGuardOptions {
  readonly isLocalCodeBackendRunning: () => boolean
  readonly readLocalCodeTurnsInFlight: () => Promise<TurnsInFlight | undefined>
  readonly interruptLocalTurnsInFlight: () => Promise<Stopped | undefined>
  /** Commands that agents have left running, such as servers. They end with the runtime, and can't go on later. */
  readonly listLeftPrograms: () => readonly string[]
  /** Commands that tasks wait for. Whoever goes on later begins them anew. */
  readonly listRunningCommands: () => readonly string[]
  readonly getCodeQuitRunningTasks: () => QuitRunningTasks
  /** "leave" goes away, and the tasks go on when the user is back. */
  readonly askAboutRunningTasks: (
    sessions: readonly RunningTask[],
    context: {
      readonly leaving: LeftAccount | "app"
      /** As `listLeftPrograms` has them. */
      readonly programs: readonly string[]
      /** As `listRunningCommands` has them. */
      readonly commands: readonly string[]
    }
  ) => Promise<"cancel" | "stop" | "leave">
  readonly cancelPendingRestart: () => void
  readonly quit: () => void
  readonly appState: {
    readonly isQuitting: () => boolean
    readonly isSessionEnding: () => boolean
    readonly markSessionEnding: () => void
  }
  readonly report: (stopped: ReturnType<typeof stopOutcomes>) => void
}

/** Lets no quit cut off what an agent does on this machine without asking. The app ends all the same. */
export class QuitGuard {
  readonly #options: QuitGuardOptions
  /** One decision at a time: a second quit waits for the first one's end. */
  #busyWith: "deciding" | "stopping" | null = null
  #quitConfirmed = false

  constructor(options: QuitGuardOptions) {
    this.#options = options
  }

  /** True when the guard has taken the quit over. */
  handleQuitWhileLocalCodeStreaming = (event: Preventable): boolean => {
    const { appState, getCodeQuitRunningTasks, isLocalCodeBackendRunning } = this.#options
    const isSessionEnding = appState.isSessionEnding()
    // An open question holds up only a quit that somebody can still think about.
    if (this.#busyWith === "stopping" || (this.#busyWith && !isSessionEnding)) {
      return takeOver(event)
    }
    if (this.#quitConfirmed || !isLocalCodeBackendRunning()) return false
    const choice = getCodeQuitRunningTasks()
    if (isSessionEnding) {
      // The system does not wait for an answer.
      if (choice !== "stop") return false
      void this.#settleThenQuit()
      return takeOver(event)
    }
    if (appState.isQuitting() || choice === "resume") return false
    void this.checkThenQuit()
    return takeOver(event)
  }

  /** The user logs off. Nobody is asked then, and an open question holds nobody up. */
  handleSessionEndWhileLocalCodeStreaming = (event: Preventable): boolean => {
    const { appState, getCodeQuitRunningTasks, isLocalCodeBackendRunning } = this.#options
    if (this.#busyWith === "stopping") return takeOver(event)
    if (this.#quitConfirmed || appState.isQuitting() || !isLocalCodeBackendRunning()) return false
    if (getCodeQuitRunningTasks() !== "stop") return false
    appState.markSessionEnding()
    void this.#settleThenQuit()
    return takeOver(event)
  }

  /** Before a session ends that somebody else holds up. */
  async settleCodeTurn(): Promise<void> {
    const { getCodeQuitRunningTasks, isLocalCodeBackendRunning } = this.#options
    if (!isLocalCodeBackendRunning() || getCodeQuitRunningTasks() !== "stop") return
    await this.#stopTurns()
    this.#busyWith = null
    this.#quitConfirmed = true
  }

  /** Before the user leaves an account whose tasks can't go on without them. False when they stay. */
  async settleTasks(leaving: LeftAccount): Promise<boolean> {
    if (!this.#options.isLocalCodeBackendRunning()) return true
    const decision = await this.decideQuit(leaving)
    if (decision.type === "stop") await this.#interruptTurns()
    return decision.type !== "keep_open"
  }

  async checkThenQuit(): Promise<void> {
    this.#busyWith = "deciding"
    try {
      const decision = await this.decideQuit()
      if (decision.type === "keep_open") {
        logger.info("Kept the app open; local Code tasks continue")
        this.#options.cancelPendingRestart()
        return
      }
      if (decision.type === "stop") await this.#stopTurns()
      this.#quitConfirmed = true
    } catch (error) {
      // Who wants to leave can leave.
      logger.error("A quit could not be decided", { error })
      this.#quitConfirmed = true
    } finally {
      this.#busyWith = null
    }
    if (this.#quitConfirmed) this.#options.quit()
  }

  async decideQuit(leaving: LeftAccount | "app" = "app"): Promise<QuitDecision> {
    const { askAboutRunningTasks, getCodeQuitRunningTasks, listLeftPrograms, listRunningCommands } =
      this.#options
    const choice = getCodeQuitRunningTasks()
    if (choice === "stop") return { type: "stop", source: "remembered" }
    const sessions = choice === "resume" ? [] : await this.readTurnsInFlight()
    // Whoever quits an app expects its programs to end. Whoever looks into another organization doesn't.
    const programs = leaving === "app" ? [] : listLeftPrograms()
    if (sessions.length + programs.length === 0) return { type: "quit" }
    const commands = sessions.length > 0 ? listRunningCommands() : []
    const answer = await askAboutRunningTasks(sessions, { leaving, programs, commands })
    if (answer === "cancel") return { type: "keep_open" }
    // Programs end by themselves, and tasks that nobody was asked about go on later.
    const isStop = answer === "stop" && sessions.length > 0
    return isStop ? { type: "stop", source: "dialog" } : { type: "quit" }
  }

  /** Waits a moment for a runtime that is still looking. Without an answer nothing runs. */
  async readTurnsInFlight(): Promise<readonly RunningTask[]> {
    const deadline = Date.now() + READ_BEFORE_QUIT_TIMEOUT_MS
    try {
      for (;;) {
        const left = Math.max(0, deadline - Date.now())
        const read = await withTimeout(left, this.#options.readLocalCodeTurnsInFlight())
        const sessions = read?.sessions ?? []
        const isLooking = read?.status === "listing" && sessions.length === 0
        if (!isLooking || Date.now() + LISTING_POLL_MS >= deadline) return sessions
        await new Promise((next) => setTimeout(next, LISTING_POLL_MS))
      }
    } catch (error) {
      logger.warn("Could not ask the app server what runs before quitting", { error })
      return []
    }
  }

  async #settleThenQuit(): Promise<void> {
    await this.settleCodeTurn()
    this.#options.quit()
  }

  async #stopTurns(): Promise<void> {
    this.#busyWith = "stopping"
    await this.#interruptTurns()
  }

  async #interruptTurns(): Promise<void> {
    try {
      const stopped = await withTimeout(
        STOP_TIMEOUT_MS,
        this.#options.interruptLocalTurnsInFlight()
      )
      this.#options.report(stopOutcomes(stopped))
    } catch (error) {
      logger.warn("Local turns could not be stopped", { error })
    }
  }
}

/** How many turns came to which end, for a report. */
export function stopOutcomes(stopped: Stopped | undefined) {
  const sessions = stopped?.sessions ?? []
  const count = (wanted: string) => sessions.filter(({ outcome }) => outcome === wanted).length
  return {
    ...(stopped && { stop_status: stopped.status }),
    turn_count: sessions.length,
    left_turn_count: sessions.filter(({ holder }) => holder === "server").length,
    interrupted_count: count("interrupted"),
    ended_before_running_count: count("ended_before_running"),
    still_running_count: count("still_running"),
    taken_by_client_count: count("taken_by_client"),
    already_ended_count: count("already_ended"),
    failed_count: count("failed")
  }
}

function takeOver(event: Preventable): true {
  event.preventDefault()
  return true
}

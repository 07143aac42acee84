/*
 * Builds the object through which a turn's script reads its surroundings, writes history, asks the
 * user and starts other work. Entries are added only after a check that the turn still runs. Text
 * and effects open as entries in progress; their handles keep the newest version of the entry in a
 * closure, so each change builds on the one before. What `turn.left` holds is taken up before a
 * question is asked or an effect entry is added.
 */
import { randomUUID } from "node:crypto"
import { mkdirSync } from "node:fs"
import { join } from "node:path"
import type { HistoryEntryOf } from "#shared/desktop/agent-runtime/entries.ts"
import type { Ask, EffectDetail, EffectEntry, TextEntry, TurnHost } from "../../tools/TurnHost.ts"
import { addArtifact } from "../artifacts.ts"
import { compact } from "../cutHistory.ts"
import { completeGoal, isGoalOpen, setGoal, tellWork } from "../goals.ts"
import { createClientTools } from "./clientTools.ts"
import type { LeftEntries } from "./LeftEntries.ts"
import type { RunningTurn } from "./RunningTurn.ts"
import { startChild } from "./startChild.ts"
import { startSession } from "./startSession.ts"

/** The side of a turn that its script gets to see. */
export function createTurnHost(turn: RunningTurn): TurnHost {
  const { session } = turn
  const { runtime, writer } = session
  // A session whose record names no folder works in `work` below its conversation's folder. The
  // recursive `mkdirSync` accepts a folder that is already there.
  const { cwd = join(runtime.store.folderOf(session.conversation), "work") } = session.record
  mkdirSync(cwd, { recursive: true })
  const { workspaceRoots, accessRoots } = session.details
  // Read once, so the host keeps these settings for as long as it lives. `sessionId` and
  // `approvalPolicy` are getters instead, and give what the session holds at the time of access.
  const { settings } = session.readSettings()

  return {
    get sessionId() {
      return session.record.id
    },
    get approvalPolicy() {
      return session.details.approvalPolicy
    },
    turnId: turn.id,
    isBegunAgain: turn.isBegunAgain,
    signal: turn.signal,
    cwd,
    roots: [...new Set([cwd, ...workspaceRoots, ...accessRoots])],
    resultsFolder: join(runtime.home, "logs/session/unified", session.conversation, "tool-results"),
    settings,
    trustedWebsites: settings.browser_domains,

    prompt: turn.prompt,
    takeSteers: () => turn.takeSteers(),

    // True when this text was among what is left. A message found that way still becomes
    // `lastText`, as it would have by being written through `openText`.
    hasWritten: (type, text) => {
      const isWritten = turn.left.takeText(type, text)
      if (isWritten && type === "message") turn.lastText = text
      return isWritten
    },
    openText: (type) => openText(turn, type),
    openEffect: (detail, toolCallId) => openEffect(turn, detail, toolCallId),
    addNotice: (notice) => {
      turn.assertRunning()
      writer.add<"notice">({ type: "notice", turnId: turn.id, ...notice })
    },
    warn: (warning) => {
      const { code, message } = warning
      // Without a notice this is `false`, which adds nothing when spread below. It is built once,
      // ahead of the loop, so that followers get the same id and times.
      const notice = "notice" in warning && {
        notice: {
          type: "notice" as const,
          id: randomUUID(),
          createdAt: writer.now(),
          updatedAt: writer.now(),
          generationStatus: "completed" as const,
          turnId: turn.id,
          ...warning.notice
        }
      }
      for (const channel of session.followers()) {
        channel.notify("warning", { sessionId: session.record.id, code, message, ...notice })
      }
    },
    setRetrying: (retrying) => {
      turn.assertRunning()
      turn.retrying = retrying
      // The end of retrying is sent as an explicit null, not as a missing value.
      session.events.change({ retrying: retrying ?? null })
    },

    ask: async (question) => {
      turn.assertRunning()
      // An answer that is already there spares the user the question; only without one is it put
      // to the session.
      const end =
        turn.left.takeAnswer(question) ??
        (await session.asks.ask(turn.id, withDoubt(question, turn.left), turn.signal))
      if (end.status === "answered" && end.output.type === "approval") {
        // The interruption isn't awaited, so the next line sees an abort only if it happens in the
        // synchronous part of `interrupt`. With the signal aborted, an answered approval throws
        // here and the script never gets to act on it.
        if (end.output.decision.type === "cancel_turn") void turn.interrupt()
        turn.signal.throwIfAborted()
      }
      return end
    },
    grants: {
      list: () => session.listGrants(),
      add: async (grants, until) => session.addGrants(grants, until)
    },

    startChild: (child) => startChild(turn, child),
    startSession: (order) => startSession(turn, order),
    backgroundProcesses: {
      list: () => [...session.backgroundProcesses.values()],
      add: (process) => session.addBackgroundProcess(process)
    },
    clientTools: createClientTools(turn),
    mcpServers: runtime.mcpServers,

    // Being async, it turns a failed `assertRunning` into a rejection, not a synchronous throw.
    compact: async () => {
      turn.assertRunning()
      compact(session)
    },
    loops: {
      // The null follows the spread, so it wins over a `cron` that `loop` might bring.
      add: (loop) => session.loops.add({ ...loop, cron: null }),
      remove: (loopId) => void session.loops.remove(loopId)
    },
    goal: {
      set: (objective) => void setGoal(session, { objective }),
      complete: () => completeGoal(session),
      isOpen: () => isGoalOpen(turn)
    },
    addArtifact: (artifact) => addArtifact(session, artifact),
    // Ends the whole process at once: pending promises and `finally` blocks don't get to run.
    crash: () => process.exit(1)
  }
}

/**
 * Marks an approval whose action may already have run, so that whoever answers can know. It copies
 * the question and leaves the script's own object as it was.
 */
const withDoubt = (question: Ask, left: LeftEntries): Ask =>
  question.detail.kind === "approval" && left.mayHaveRun(question)
    ? { ...question, detail: { ...question.detail, mayHaveRun: true } }
    : question

function openText(turn: RunningTurn, type: "message" | "reasoning"): TextEntry {
  turn.assertRunning()
  const { writer, record } = turn.session
  const common = {
    turnId: turn.id,
    generationStatus: "in_progress" as const,
    content: [{ type: "text" as const, text: "" }]
  }
  let text = ""
  let entry: HistoryEntryOf<"message"> | HistoryEntryOf<"reasoning"> =
    type === "message"
      ? writer.add<"message">({ type, role: "assistant", sessionId: record.id, ...common })
      : writer.add<"reasoning">({ type, ...common })
  return {
    entryId: entry.id,
    write: (piece) => {
      turn.assertRunning()
      // The old length is the place where the piece belongs: after "Hel", writing "lo" passes
      // offset 3 and "lo". It must be read before `text` grows.
      const { length } = text
      text += piece
      turn.length += piece.length
      if (type === "message") turn.lastText = text
      entry = { ...entry, content: [{ type: "text", text }], updatedAt: writer.now() }
      writer.grow(entry, "/content/0/text", length, piece)
    },
    end: (options) => {
      turn.assertRunning()
      // A second `end` changes nothing, and its options are dropped.
      if (entry.generationStatus === "completed") return
      entry = writer.update(entry, { generationStatus: "completed", ...options })
    }
  }
}

function openEffect(
  turn: RunningTurn,
  detail: EffectDetail,
  toolCallId: string = randomUUID()
): EffectEntry {
  turn.assertRunning()
  const { writer } = turn.session
  // A blocked entry that was left for this detail is continued in place of a new one. It keeps its
  // own `toolCallId`, which is why the handle returns the entry's id and not the parameter.
  let entry =
    turn.left.takeBlocked(detail) ??
    writer.add<"effect">({
      type: "effect",
      turnId: turn.id,
      generationStatus: "in_progress",
      toolCallId,
      detail: detail as Detail,
      state: { status: "pending" }
    })
  return {
    entryId: entry.id,
    toolCallId: entry.toolCallId,
    describe: (more) => {
      turn.assertRunning()
      // The merge is shallow: a key in `more` replaces the old value whole.
      entry = writer.update(entry, { detail: { ...entry.detail, ...more } as Detail })
    },
    setState: (state) => {
      turn.assertRunning()
      // The next process finds it as it is now: one that waits for the user has not begun.
      if (turn.session.isLeaving) return
      // The new state replaces the old one, but output and display carry over unless it brings its
      // own.
      const { outputText, display } = entry.state
      const isOver = finalStates.has(state.status)
      // Output counts towards the turn's length only with a final state. If "abc" was appended and
      // the final state has no text, 3 is added; text in the final state counts in its place.
      turn.length += isOver ? (state.outputText ?? outputText ?? "").length : 0
      entry = writer.update(entry, {
        state: {
          ...(outputText !== undefined && { outputText }),
          ...(display !== undefined && { display }),
          ...state
        },
        ...(isOver && { generationStatus: "completed" })
      })
      if (isOver) tellWork(turn)
    },
    appendOutput: (text) => {
      turn.assertRunning()
      const { outputText } = entry.state
      // The first piece creates the field by a full update, since there is no string to extend
      // yet. Later ones send just the addition: "cd" after "ab" goes out with offset 2.
      if (outputText === undefined) {
        entry = writer.update(entry, { state: { ...entry.state, outputText: text } })
        return
      }
      const state = { ...entry.state, outputText: outputText + text }
      entry = { ...entry, state, updatedAt: writer.now() }
      writer.grow(entry, "/state/outputText", outputText.length, text)
    }
  }
}

/** The wire knows some kinds by name, and takes any other text. */
type Detail = HistoryEntryOf<"effect">["detail"]

/**
 * With any other status, such as "pending", the entry stays in progress.
 */
const finalStates: ReadonlySet<string> = new Set(["completed", "failed", "cancelled", "skipped"])

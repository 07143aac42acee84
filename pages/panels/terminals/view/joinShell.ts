import type { Terminal } from "@xterm/xterm"
import type { TerminalOutputEvent, TerminalReplay } from "#shared/desktop/modules/index.ts"
import {
  answersToPending,
  DRAWN_STEP_CHARS,
  readTerminalResponses,
  type TerminalResponse
} from "#shared/desktop/terminal/index.ts"
import type { TerminalClient } from "./TerminalClient.ts"

export interface ShellOptions {
  readonly open: () => Promise<TerminalReplay>
  readonly writeInput: (data: string) => unknown
  /** The shell runs, and what it has printed so far is drawn. */
  readonly onJoined: (replay: TerminalReplay) => void
  readonly onFailed: (error: unknown) => void
  readonly onExit: () => void
}

/** What people type or paste; all other input is an answer of the emulator. */
const isTyped = (data: string): boolean =>
  !data.startsWith("\u001B") || data.startsWith("\u001B[200~")

/** Joins an emulator with the shell of its terminal. Gives the function that parts them. */
export function joinShell(
  emulator: Terminal,
  client: TerminalClient,
  { open, writeInput, onJoined, onFailed, onExit }: ShellOptions
): () => void {
  /** What came before the replay was drawn; null from then on. */
  let early: TerminalOutputEvent[] | null = []
  /** While the replay is drawn, the emulator answers old questions again. */
  let pending: TerminalResponse[] = []
  let typedEarly = ""
  let undrawn = 0
  let isParted = false
  let joins = 0

  const draw = ({ data, exited, seq }: TerminalOutputEvent): void =>
    emulator.write(data, () => {
      if (exited && !isParted) onExit()
      undrawn += data.length
      if (undrawn < DRAWN_STEP_CHARS) return
      undrawn = 0
      client.drawn(seq)
    })

  const join = async (): Promise<void> => {
    const turn = ++joins
    const isCurrent = (): boolean => !isParted && turn === joins
    early = []
    const replay = await open()
    if (!isCurrent()) return
    // The connection was lost for a while: the replay has all of it.
    if (turn > 1) emulator.reset()
    pending = [...replay.pendingResponseRequests]
    for (const { data } of replay.chunks) emulator.write(data)
    await new Promise<void>((resolve) => emulator.write("", resolve))
    if (!isCurrent()) return
    client.drawn(replay.nextSeq - 1)
    const missed = early.filter(({ seq }) => seq >= replay.nextSeq)
    early = null
    for (const event of missed) draw(event)
    if (typedEarly !== "") writeInput(typedEarly)
    typedEarly = ""
    onJoined(replay)
    if (!replay.running) onExit()
  }

  const stopOutput = client.onOutput((item) => {
    if ("snapshot" in item) {
      join().catch((error: unknown) => {
        if (!isParted) onFailed(error)
      })
    } else if (early) early.push(item.event.event)
    else draw(item.event.event)
  })
  const typing = emulator.onData((data) => {
    if (!early) {
      if (readTerminalResponses(data).length === 0) writeInput(data)
      else client.write(data, "response").catch(() => {})
      return
    }
    const answers = answersToPending(data, pending)
    if (answers !== "") client.write(answers, "response").catch(() => {})
    else if (isTyped(data)) typedEarly += data
  })
  return () => {
    isParted = true
    stopOutput()
    typing.dispose()
  }
}

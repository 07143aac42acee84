/*
 * Shows a long thread in a browser page and puts openThread, write and scroll on window, to be
 * driven from there. The stream is kept in a module variable that Thread reads as an external
 * store, so a change is drawn once the listeners are told. openThread has to run first, since the
 * other two work on the stream and the page that it sets up.
 */
import { useSyncExternalStore } from "react"
import { createRoot } from "react-dom/client"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExamplePerson } from "../../procedures/examples/ExamplePerson.tsx"
import { BotIdContext } from "../../procedures/index.ts"
import { ThreadWriting } from "../composer/ThreadWriting.ts"
import { aText, aThread } from "../examples/aThread.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import { foldThreadBatch } from "../stream/foldThread.ts"
import { ThreadView } from "../view/ThreadView.tsx"
import "../../../base/design-system/styles.css"

const listeners = new Listeners()
let stream: BotThreadStream
/**
 * Does nothing at first, so that openThread can call it before anything was mounted.
 */
let close = () => {}

/**
 * These stay the same objects in every render, so a new piece of text doesn't change these props
 * of the view as well.
 */
const nothing = new Map<string, string>()
const noAsks: readonly never[] = []
const noOutbox: readonly never[] = []
const older = { status: "none", load: () => {} } as const
const writing = new ThreadWriting()
const doNothing = () => {}

function Thread() {
  const current = useSyncExternalStore(listeners.subscribe, () => stream)
  return (
    <div className="flex h-dvh flex-col">
      <ThreadView
        botId="bot"
        threadId="thread"
        botName="Oska"
        thread={{
          stream: current,
          isSaved: false,
          refusal: null,
          older,
          outbox: noOutbox,
          sentKey: null,
          send: () => Promise.resolve(null),
          onOutboxAction: doNothing
        }}
        writing={writing}
        workers={null}
        chonkNames={nothing}
        threadTitles={nothing}
        seenAt={null}
        asks={noAsks}
        computerCount={1}
        onOpenApp={null}
        onOpenDocument={null}
      />
    </div>
  )
}

const frame = (): Promise<number> => new Promise(requestAnimationFrame)

/** A bot has just begun to write the last answer. */
async function openThread(turns: number): Promise<void> {
  // The earlier root must be gone before another is created on the same element.
  close()
  // Turns are an hour apart: turn 2 is at 02:00 UTC. Fixed times give the same thread on each run.
  const begin = Date.UTC(2026, 0, 1)
  stream = aThread(
    Array.from({ length: turns }, (_, turn) => ({
      at: new Date(begin + turn * 60 * 60_000).toISOString(),
      user: `Question ${turn} of a long talk`,
      bot: [aText(turn === turns - 1 ? "Well:" : `Answer ${turn}, with **some** words.`)],
      ...(turn === turns - 1 && { isWriting: true })
    }))
  )
  const activeTurn = { id: "turn", queueItemId: null, pendingSteerMessageIds: [] }
  // Copies the stream with a session that is running, to go with the answer still being written.
  stream = { ...stream, session: { ...stream.session!, status: "running", activeTurn } }
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <SivoKeybindingProvider>
          <ExamplePerson answers={{ "threads.markSeen": () => null }}>
            <BotIdContext value="bot">
              <Thread />
            </BotIdContext>
          </ExamplePerson>
        </SivoKeybindingProvider>
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
  // render returns before the page is drawn. Only the last turn says "Well:", so this needs at
  // least one turn, and finding it means that the end of the thread is there.
  while (!document.body.textContent.includes("Well:")) await frame()
  // Thirty more frames, about half a second at 60 a second, let later work settle before the
  // caller goes on.
  for (let wait = 0; wait < 30; wait++) await frame()
}

/** The answer grows by so many pieces, each with a frame of its own. */
async function write(pieces: number): Promise<void> {
  // The last message is the answer being written. Pieces only lengthen its text, so the index
  // holds for the whole loop. With four messages the path is /messages/3/contentChunks/0/text.
  const message = stream.session!.messages.length - 1
  for (let piece = 0; piece < pieces; piece++) {
    const path = `/messages/${message}/contentChunks/0/text`
    const patch = { op: "append", path, value: ` word${piece}` } as never
    stream = foldThreadBatch(stream, { patches: [patch], botEvents: {}, skippedToolCalls: [] })
    // Without this, Thread would not learn of the new stream. Waiting for a frame afterwards keeps
    // pieces from being drawn together.
    listeners.tell()
    await frame()
  }
}

/** Up and down in small steps, each with a frame of its own. */
async function scroll(steps: number): Promise<void> {
  const scroller = document.querySelector("[data-chat-shell-scroll]")!
  for (let step = 0; step < steps; step++) {
    // Steps 0 to 19 go up 400 pixels in all and steps 20 to 39 come back down. After a multiple of
    // 40 it is where it began, if there was room above.
    scroller.scrollBy({ top: step % 40 < 20 ? -20 : 20 })
    await frame()
  }
}

Object.assign(window, { openThread, write, scroll })

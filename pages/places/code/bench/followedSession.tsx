/*
 * Draws one code session over an example service and hangs three functions on the window, with
 * which a script outside can open it, stream a long turn into it and count frames until text
 * shows. They share `tell`, which openSession binds to the newest service, so openSession has to
 * finish first. followTurn and framesUntilPaint both write from chunk 0 of the answer and each
 * expect it empty, so open a session anew before either.
 */
import { useMemo } from "react"
import { createRoot } from "react-dom/client"
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import {
  answerForComposer,
  ExampleSession
} from "../../../coding/composer/examples/ExampleSession.tsx"
import { SessionComposer } from "../../../coding/composer/index.ts"
import {
  CodeSessionProvider,
  useCodeSession,
  foldQuietLoopRuns,
  buildThreadItems
} from "../../../coding/session/index.ts"
import { SessionThread } from "../../../coding/thread/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleCodeAccess } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import "../../../base/design-system/styles.css"

/**
 * Both counters outlive a session: the second one opened is s2, and its event ids go on from where
 * the first one's stopped.
 */
let sessions = 0
let eventId = 0
/**
 * Does nothing until a session is open, so that the first openSession can call it like any later
 * one.
 */
let close = () => {}
let tell: (...patches: readonly StatePatch<CodeSessionState>[]) => void = () => {}

/**
 * `fields` is spread last and wins over the defaults, which is how the question's shape also
 * serves for the answer.
 */
const aMessage = (sessionId: string, fields: Partial<CodeSessionMessage>): CodeSessionMessage => ({
  id: "question",
  sessionId,
  role: "user",
  turn: 1,
  status: "complete",
  contentChunks: [{ type: "text", text: "Clean up" }],
  ...fields
})

/** An agent has just begun to work. */
async function openSession(): Promise<void> {
  // The old root has to go before a new one is made on the same element; React does not expect two
  // roots in one container.
  close()
  answerForComposer()
  const sessionId = `s${++sessions}`
  const { service } = new ExampleSession()
  // One call is one event, however many patches it carries.
  tell = (...data) => service.tell("sessions.events", { id: String(++eventId), data })
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <SivoKeybindingProvider>
          <ExampleAccount>
            <ExampleCodeAccess service={service}>
              <ChatInputProvider>
                <CodeSessionProvider sessionId={sessionId} wakeSignal={() => () => {}}>
                  <OpenSession />
                </CodeSessionProvider>
              </ChatInputProvider>
            </ExampleCodeAccess>
          </ExampleAccount>
        </SivoKeybindingProvider>
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
  const answer = {
    id: "answer",
    role: "assistant",
    status: "generating",
    contentChunks: []
  } as const
  // The answer must stay second in `messages`: the paths of all later patches begin with
  // /messages/1.
  const state: Partial<CodeSessionState> = {
    status: "running",
    activeTurn: { id: "t", queueItemId: null, pendingSteerMessageIds: [] },
    backgroundProcesses: [],
    subagents: [],
    messages: [aMessage(sessionId, {}), aMessage(sessionId, { ...answer, contentChunks: [] })]
  }
  // Rendering goes on after root.render returns, so an event told right away may find nobody
  // listening. The whole state is therefore told once a frame until the question's words are on
  // the screen; replacing the root with the same state again changes nothing.
  while (!document.querySelector("[data-chat-shell-scroll]")?.textContent.includes("Clean up")) {
    tell({ op: "replace", path: "/", value: state as CodeSessionState })
    await new Promise(requestAnimationFrame)
  }
}

function OpenSession() {
  const { sessionId, state } = useCodeSession()
  const messages = state?.messages
  const status = state?.status ?? null
  // Before the first event there are no messages and the thread is built from an empty list.
  // Afterwards it is built again when the messages or the status change, not on every render.
  const items = useMemo(
    () => foldQuietLoopRuns(buildThreadItems(messages ?? [], status), undefined, []),
    [messages, status]
  )
  return (
    <div className="flex h-dvh flex-col">
      <SessionThread
        conversationKey={sessionId}
        items={items}
        todoListByItemKey={new Map()}
        requestKey={null}
      />
      <SessionComposer sessionId={sessionId} projectId="p" />
    </div>
  )
}

/**
 * `place` should be the number of chunks so far, which puts the new one at the end. The path is
 * put together at run time, hence the cast past the patch's type.
 */
const addChunk = (place: number, chunk: ContentChunk): void =>
  tell({ op: "add", path: `/messages/1/contentChunks/${place}`, value: chunk } as never)

/** Commands, changed files, and a word after every tenth of them. */
async function followTurn(steps: number): Promise<void> {
  for (let step = 0; step < steps; step++) {
    // Steps 9, 19, 29 and so on are text: 20 steps make 18 commands and 2 remarks.
    const isRemark = step % 10 === 9
    if (isRemark) addChunk(step, { type: "text", text: `Next comes part ${step}.` })
    else {
      // Each command arrives unfinished, and a second event completes it, so the thread has to
      // change a chunk that it already holds.
      const call = { type: "tool_call", id: `c${step}`, toolType: "raw", isDone: false } as const
      const toolUIState = {
        type: "command",
        toolCallId: call.id,
        command: `npm test ${step}`,
        result: { status: "running" }
      }
      const publicArguments = { type: "tool", content: `$ npm test ${step}`, toolUIState }
      addChunk(step, { ...call, name: "shell", publicArguments })
      const path = `/messages/1/contentChunks/${step}`
      // Both patches travel in one event, so that no state in between shows a call that is done
      // but whose result is still running.
      tell(
        { op: "replace", path: `${path}/isDone`, value: true } as never,
        {
          op: "replace",
          path: `${path}/publicArguments/toolUIState/result`,
          value: { status: "success", output: "All pass." }
        } as never
      )
    }
    // Each event is a task of its own, and some of them come between two frames.
    await scheduler.yield()
    // Waits after steps 0, 4, 8 and so on. Steps 1 to 4 can thus bring up to eight events, two for
    // each command, before the next wait.
    if (step % 4 === 0) await new Promise(requestAnimationFrame)
  }
}

/** How many frames it takes from the arrival of each piece of an answer until it is on the screen. */
async function framesUntilPaint(pieces: number): Promise<readonly number[]> {
  const frames: number[] = []
  // The chunk that every later piece is appended to; it has to be there before the first append.
  addChunk(0, { type: "text", text: "# Report\n" })
  for (let piece = 0; piece < pieces; piece++) {
    const word = `word${piece}.`
    tell({ op: "append", path: "/messages/1/contentChunks/0/text", value: ` ${word}` } as never)
    // Counted after each wait, so the least is 1: a piece on the screen by the first paint. Three
    // such pieces give [1, 1, 1].
    let frame = 0
    do {
      // What comes after a frame's own callbacks comes after its paint.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      frame++
    } while (!document.querySelector("[data-chat-shell-scroll]")!.textContent.includes(word))
    frames.push(frame)
    // Moves the next piece away from the moment just after a paint, where the loop above ends.
    await new Promise((done) => setTimeout(done, 20))
  }
  return frames
}

// Names in a module are not global; a script outside reaches them through the window.
Object.assign(window, { openSession, followTurn, framesUntilPaint })

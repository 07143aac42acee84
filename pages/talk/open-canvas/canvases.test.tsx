/*
 * Browser tests of how documents beside a chat and its composer work together: quotes, requests
 * for a change, comments, and saves before sending. Small components stand in for the panels;
 * their buttons drive the real hooks and menus, and an output element shows the state to be
 * checked. Tests that send get a composer from the shared chat wrapper, whose submit handler
 * decides whether a message is taken. The others mount the canvas provider alone, since they look
 * only at flushing and at versions.
 */
import { useState, type ReactNode } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { LateMarkdownEditor } from "../../editors/markdown-editor/index.ts"
import {
  ChatInput,
  ChatInputProvider,
  useChatInput,
  type ChatInputRecord,
  type ReviewComment
} from "../composer/index.ts"
import { TalkHostContext, type TalkHost } from "../host/index.ts"
import { QuickActions } from "./actions/QuickActions.tsx"
import { CanvaBubbleMenu } from "./bubble-menu/CanvaBubbleMenu.tsx"
import { CanvaTextBubbleMenu } from "./bubble-menu/CanvaTextBubbleMenu.tsx"
import { CanvasesInComposer } from "./CanvasesInComposer.tsx"
import { CommentMarks } from "./comments/marks/CommentMarks.tsx"
import { useCanvasCommentState } from "./comments/useCanvasCommentState.ts"
import { useComposerComments } from "./comments/useComposerComments.ts"
import { useFlushCanvaBeforeChat } from "./flush/useFlushCanvaBeforeChat.ts"
import { useActiveCanvaEditor, useCanvaContext } from "./open/CanvaContext.ts"
import { CanvaProvider } from "./open/CanvaProvider.tsx"

/**
 * The version must be above 0, or the actions of the menu would be disabled.
 */
const report = aCanvas({ version: 3 })

interface ChatProps {
  readonly onSubmit: (record: ChatInputRecord) => boolean | Promise<boolean>
  readonly children: ReactNode
}

/** A chat with its composer, and whatever stands beside it. */
const Chat = ({ onSubmit, children }: ChatProps) => (
  <TalkHostContext value={{ isGenerating: false } as TalkHost}>
    <ChatInputProvider>
      <CanvaProvider>
        {children}
        <Composer onSubmit={onSubmit} />
      </CanvaProvider>
    </ChatInputProvider>
  </TalkHostContext>
)

/**
 * Fills the ref through which actions beside the composer send their requests. Without it each of
 * them would end in the toast for messages that were not sent.
 */
const Composer = ({ onSubmit }: Pick<ChatProps, "onSubmit">) => (
  <ChatInput ref={useChatInput()} onSubmit={onSubmit}>
    <CanvasesInComposer />
  </ChatInput>
)

const press = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }))

/**
 * A fixed place on the page instead of a real selection. As it has no contextElement, Tab doesn't
 * lead into the menu, and the tests click its buttons.
 */
const anchor = { getBoundingClientRect: () => new DOMRect(200, 200, 50, 20) }

/**
 * One button opens and closes the document, and the menu is open exactly as long. Resetting the
 * selection does nothing here, so the menu stays after a press and can be used again.
 */
function QuotedReport() {
  const { openCanva, setOpenCanva } = useCanvaContext()
  return (
    <>
      <button onClick={() => setOpenCanva(openCanva ? null : report)}>Report</button>
      <CanvaBubbleMenu
        canva={report}
        anchor={openCanva && anchor}
        readPlainContent={() => "Milk came late"}
        onResetSelection={() => {}}
      />
    </>
  )
}

it("quotes the open document in the composer, for as long as that is open", async () => {
  const tracked: unknown[] = []
  installTelemetrySink({
    report() {},
    track: (name, properties) => void tracked.push([name, properties])
  })
  await mount(
    <Chat onSubmit={() => true}>
      <QuotedReport />
    </Chat>
  )
  const quote = page.getByText("Milk came late")
  await press("Report")
  await press("Ask about it")
  await expect.element(quote).toBeVisible()
  // Closing the document takes the quote out of the composer but doesn't dismiss it, so it is back
  // once the document is opened again.
  await press("Report")
  await expect.element(quote).not.toBeInTheDocument()
  await press("Report")
  await expect.element(quote).toBeVisible()
  // Taking the quote out by hand changes the form's value, which the composer's subscription
  // answers by dismissing the quote for good.
  await press("Remove the quoted text")
  // The length is that of "Milk came late": 4 + 1 + 4 + 1 + 4 = 14.
  expect(tracked.at(-1)).toEqual([
    "ask_wendle.removed",
    { quote_source: "canva", canva_type: "text/markdown", selection_length: 14 }
  ])
  // Closes and opens the document once more, which would bring back a quote that was merely
  // hidden. The wait for the menu makes sure that the document is open before the quote is looked
  // for.
  await press("Report")
  await press("Report")
  await expect.element(page.getByRole("button", { name: "Ask about it" })).toBeVisible()
  await expect.element(quote).not.toBeInTheDocument()
  // The same words can be quoted again after they were dismissed.
  await press("Ask about it")
  await expect.element(quote).toBeVisible()
})

it("asks for a change of a passage, and leaves alone what is being written", async () => {
  const sent: unknown[] = []
  await mount(
    <Chat
      onSubmit={({ message, quote }) => {
        sent.push([message, quote])
        return true
      }}
    >
      <QuotedReport />
    </Chat>
  )
  // This draft must be neither sent with the request nor cleared by it.
  await userEvent.type(page.getByRole("textbox"), "A question")
  await press("Report")
  await press("Shorter")
  // Polled, as the message is submitted asynchronously after the press.
  await expect
    .poll(() => sent)
    .toEqual([
      [
        [{ type: "text", content: "Make this passage of “The year at the dairy” shorter." }],
        "Milk came late"
      ]
    ])
  await expect.element(page.getByText("A question")).toBeVisible()
})

/**
 * Comments belong to one version of one canvas, so both parts have to match for them to be listed.
 */
const target = { canvaId: report.id, canvaVersion: report.version }
const passage = { type: "text", selectedText: "late", textBefore: "", textAfter: "" } as const

const shows = (text: string) => expect.element(page.getByText(text, { exact: true })).toBeVisible()

/**
 * Drives the comment state without an editor: each button calls one of its methods with fixed
 * words. The output tells whether a selection is waiting for its comment and lists the
 * instructions that the composer holds.
 */
function CommentedReport() {
  const state = useCanvasCommentState({
    anchorType: "text",
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments("text", target)
  })
  const { comments, activeSelection } = state
  return (
    <>
      <button onClick={() => state.selectCommentSelection(passage)}>Select</button>
      <button onClick={() => state.addNewComment("Say why")}>Add</button>
      <button onClick={() => void state.submitNewComment("Shorter")}>Send it</button>
      <button onClick={() => state.openCommentBubble(comments[0]?.id ?? "")}>Open</button>
      <button onClick={() => state.changeOpenComment("Say when")}>Change</button>
      <output>
        {activeSelection ? "Writing" : "Reading"}:{" "}
        {comments.map(({ instruction }) => instruction).join(", ") || "none"}
      </output>
    </>
  )
}

it("keeps comments in the composer until they are sent, and each of them once", async () => {
  const sent: (readonly string[])[] = []
  // The submit handler refuses messages until this is set, and only those it takes are recorded.
  let isTaken = false
  await mount(
    <Chat
      onSubmit={async ({ reviewComments }) => {
        if (isTaken) sent.push(reviewComments.map(({ instruction }) => instruction))
        return isTaken
      }}
    >
      <CommentedReport />
    </Chat>
  )
  // Without a selection there is nothing to anchor a comment to, so adding one has no effect.
  await press("Add")
  await shows("Reading: none")
  await press("Select")
  await press("Add")
  await shows("Reading: Say why")
  await press("Open")
  await press("Change")
  await shows("Reading: Say when")
  await press("Select")
  await press("Send it")
  // The refused message leaves its comment in the composer beside the earlier one, and the
  // selection is no longer active.
  await shows("Reading: Say when, Shorter")
  isTaken = true
  await press("Select")
  await press("Send it")
  await shows("Reading: none")
  // The first "Shorter" is left from the refused attempt, the second comes from the one that was
  // taken. All three go out in a single message.
  expect(sent).toEqual([["Say when", "Shorter", "Shorter"]])
})

/**
 * The same comment state with a real editor: the marks and the menu share it, and the output lists
 * the stored anchors.
 */
function EditedReport() {
  const state = useCanvasCommentState({
    anchorType: "text",
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments("text", target)
  })
  return (
    <>
      <LateMarkdownEditor
        label="Report"
        content={"# Cheese\n\nMilk came late."}
        renderBubbleMenu={(menu) => (
          <>
            <CommentMarks editor={menu.editor} comments={state} />
            <CanvaTextBubbleMenu {...menu} canva={report} comments={state} />
          </>
        )}
      />
      <output>{JSON.stringify(state.comments.map(({ anchor }) => anchor))}</output>
    </>
  )
}

it("takes a comment on a passage of a text that can be edited", async () => {
  await mount(
    <Chat onSubmit={() => true}>
      <EditedReport />
    </Chat>
  )
  await userEvent.tripleClick(page.getByText("Milk came late."))
  await expect.element(page.getByRole("toolbar")).toBeVisible()
  // Tab leads from the text to the first button of the menu, and Enter presses it.
  await userEvent.keyboard("{Tab}{Enter}")
  await expect.element(page.getByRole("textbox", { name: "Comment" })).toHaveFocus()
  await userEvent.keyboard("Why?{Enter}")
  // The keys stand in the order in which the anchor is built, since the comparison is made on JSON
  // text. The heading comes without its "#", as it is read from the editor's document and not from
  // the markdown.
  const anchor = {
    type: "text",
    selectedText: "Milk came late.",
    textBefore: "Cheese",
    textAfter: ""
  }
  await expect.element(page.getByRole("status").last()).toHaveTextContent(JSON.stringify([anchor]))
  // Once the comment is made the selection is collapsed, which closes the menu.
  await expect.element(page.getByRole("toolbar")).not.toBeInTheDocument()
  await press("Comment 1: Why?")
  // Typing goes on behind the existing words, so the comment is extended and not replaced.
  await userEvent.keyboard(" And when?{Enter}")
  await expect
    .element(page.getByRole("button", { name: "Comment 1: Why? And when?" }))
    .toHaveTextContent("1")
  await expect.element(page.getByRole("textbox", { name: "Report" })).toHaveFocus()
})

function SavedEditor() {
  // Kept in state so that every render registers the same editor and the version survives.
  const [editor] = useState(() => {
    let canvaVersion = 3
    // The assignment yields 4, so the flush also reports success. From then on getTarget gives
    // version 4 instead of 3.
    const flush = async () => (canvaVersion = 4) > 0
    const controller = { isDirty: () => true, flush }
    const getTarget = () => ({ canvaId: report.id, canvaVersion })
    return { type: "document", controller, getTarget } as const
  })
  useActiveCanvaEditor(editor)
  return null
}

function SendingPanel() {
  const { followSave, flushActiveCanvaBeforeChat } = useCanvaContext()
  const [versions, setVersions] = useState("none")
  const send = async () => {
    // Has to come before the flush, while the editor still names version 3. The function it
    // returns is applied after the save, when the new version is known.
    const moveComments = followSave()
    await flushActiveCanvaBeforeChat()
    // One comment on the version that is being saved and one on an older version.
    const sent = [3, 2].map((canvaVersion): ReviewComment => {
      const source = {
        type: "canvas",
        canvaType: "text",
        canvaId: report.id,
        canvaVersion
      } as const
      return { id: "comment", type: "canvas", instruction: "Why?", anchor: passage, source }
    })
    const sources = moveComments(sent).map(({ source }) => source)
    setVersions(sources.map((source) => "canvaVersion" in source && source.canvaVersion).join())
  }
  return (
    <>
      <SavedEditor />
      <button onClick={() => void send()}>Send</button>
      <output>{versions}</output>
    </>
  )
}

it("sends comments with the version that the save before them has made", async () => {
  await mount(
    <CanvaProvider>
      <SendingPanel />
    </CanvaProvider>
  )
  await press("Send")
  // The comment on version 3 moves along to 4; the one on version 2 stays with what it was written
  // about.
  await shows("4,2")
})

/**
 * Has changes at all times, and every attempt to save them fails.
 */
function UnsavedEditor() {
  const controller = { isDirty: () => true, flush: async () => false }
  useActiveCanvaEditor({ type: "document", controller })
  return <p>Editor</p>
}

function Panel() {
  const { openCanva, setOpenCanva } = useCanvaContext()
  const flushCanva = useFlushCanvaBeforeChat()
  // Counts flushes that have resolved, so it rises only if a failed save doesn't reject.
  const [sentCount, setSentCount] = useState(0)
  return (
    <>
      <button onClick={() => setOpenCanva(openCanva ? null : report)}>Report</button>
      <button onClick={() => void flushCanva().then(() => setSentCount((count) => count + 1))}>
        Ask
      </button>
      {openCanva && <UnsavedEditor />}
      <output>Sent: {sentCount}</output>
    </>
  )
}

it("lets a message go without what could not be saved, and says so", async () => {
  await mount(
    <CanvaProvider>
      <Panel />
      <SivoInternalToaster />
    </CanvaProvider>
  )
  const warning = page.getByText("Your latest changes aren’t saved yet")
  await press("Ask")
  await shows("Sent: 1")
  // Looks once, without waiting. That is enough, since the count above shows that the flush is
  // over.
  expect(warning.query()).toBeNull()
  await press("Report")
  await press("Ask")
  await shows("Sent: 2")
  await expect.element(warning).toBeVisible()
})

/**
 * Takes whichever action stands first, as the tests care about the save before it and not about
 * its words.
 */
async function pressQuickAction(): Promise<void> {
  await press("Ask for a change")
  await page.getByRole("menuitem").first().click()
}

it("has no quick action run on a deck without its latest changes, and says why", async () => {
  const deck = aCanvas({ type: "presentation" })
  const sent: ChatInputRecord[] = []
  // Read anew at each save, so that changing it later lets the same menu succeed.
  let obstacle: string | null = "The deck has become too large."
  // Push returns the new length, so every record counts as taken.
  await mount(
    <Chat onSubmit={(record) => sent.push(record) > 0}>
      <QuickActions canva={deck} save={async () => obstacle} />
      <SivoInternalToaster />
    </Chat>
  )
  await pressQuickAction()
  await expect.element(page.getByText("The deck has become too large.")).toBeVisible()
  // The toast is shown on the branch that doesn't ask, so no message can still be on its way.
  expect(sent).toEqual([])
  obstacle = null
  await pressQuickAction()
  await expect.poll(() => sent.length).toBe(1)
})

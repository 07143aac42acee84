/*
 * Mounts messages in a browser page while handlers stand in for the service, works the bar below
 * them and checks what is drawn and what was sent. Answer fills in the props that a test leaves
 * out. The list that answerService gives back grows with the calls, so a test can read from it
 * what was asked and in which order. GrowingAnswer and Versions play an answer that arrives,
 * because the satisfaction question is put only about an answer whose arrival was seen. Notices
 * are counted in the document itself, by the attribute that the toaster sets.
 */
import { useEffect, useState } from "react"
import { flushSync } from "react-dom"
import { expect, it, onTestFinished, vi } from "vitest"
import { page } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { getChatMessagesCache, useCanvaVersions } from "../../chat-data/index.ts"
import { useChatCanvas } from "../../conversation/index.ts"
import { anAnswer, aQuestion, aText } from "../../message-parts/examples/aMessageView.tsx"
import type { MessageProps } from "../Message.tsx"
import { MessageWithBar } from "./MessageWithBar.tsx"
import { ReactionPromptProvider } from "./reactions/ReactionPromptContext.tsx"

const doNothing = () => {}
const buttons = (name: string) => page.getByRole("button", { name })

/**
 * The spread comes last, so a test can override any of these defaults, as the first one does with
 * isLastMessage.
 */
const Answer = (props: Pick<MessageProps, "message"> & Partial<MessageProps>) => (
  <MessageWithBar
    isGenerating={false}
    isReadOnly={false}
    isLastTurn
    isLastMessage
    handleEdit={doNothing}
    handleRewrite={doNothing}
    handleToolCallConfirmation={doNothing}
    user={null}
    session={null}
    productType="chat"
    {...props}
  />
)

it("leaves the question about another answer open when the thanks for the first are over", async () => {
  const asked = answerService({ "message.react": () => undefined })
  // Just the two timeout functions are faked: the closing of the thanks waits for the test, while
  // animation frames and promises go on as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  await mount(
    <ReactionPromptProvider>
      <Answer message={anAnswer([aText("First")], { id: "first" })} isLastMessage={false} />
      <Answer message={anAnswer([aText("Second")], { id: "second" })} />
    </ReactionPromptProvider>
  )
  await buttons("Bad answer").first().click()
  await page.getByRole("radio", { name: "Too long" }).click()
  await buttons("Send").click()
  await expect.element(page.getByText("Thank you. That helps.")).toBeVisible()
  await buttons("Bad answer").last().click()
  // The thanks for the first answer close after 1150 ms, so 2000 ms is past that. The prompt key
  // names the second answer by then, and the first one's closePrompt must leave it alone.
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await expect.element(page.getByText("What was wrong?")).toBeVisible()
  // A call is recorded as text with its input as JSON, so parsing starts at the first brace. The
  // chip alone was chosen for the first answer, hence the empty comment.
  expect(asked.map((call) => JSON.parse(call.slice(call.indexOf("{"))) as object)).toMatchObject([
    { id: "first", reaction: "dislike" },
    { id: "first", reactionDetail: "too_long", reactionComment: "" },
    { id: "second", reaction: "dislike" }
  ])
})

it("keeps what was begun about an answer while its reader looks at another chat", async () => {
  answerService({ "message.react": () => undefined })
  // The session matters: with one, the draft goes to the kept opinions, which outlive the mounted
  // tree. Without one it would be held in memory by the component and be gone after leave().
  const answer = <Answer message={anAnswer([aText("Yes")], { id: "kept" })} session={aSession()} />
  const form = page.getByRole("group", { name: "What was wrong?" })
  const leave = await mount(<ReactionPromptProvider>{answer}</ReactionPromptProvider>)
  await buttons("Bad answer").click()
  await form.getByRole("textbox").fill("It names no source")
  leave()
  // This provider is new and its prompt key is null, so the form can only be open because a draft
  // was found.
  await mount(<ReactionPromptProvider>{answer}</ReactionPromptProvider>)
  await expect.element(form.getByRole("textbox")).toHaveValue("It names no source")
  // Closing drops the draft as well as the key; if the draft stayed, the form would stay open.
  await form.getByRole("button", { name: "Close" }).click()
  await expect.poll(() => form.query()).toBe(null)
})

it("asks what was wrong, and no thanks stand over its button", async () => {
  const form = page.getByRole("group", { name: "What was wrong?" })
  // The thanks go by themselves, however slow a test is: what was seen of them last counts.
  let gap: number | undefined
  // Measures in each frame where both can be seen. With the form's top at 600 and the toast's
  // bottom at 580 the gap is 20; a negative gap means that the toast covers the form.
  const watch = () => {
    const thanks = document.querySelector("[data-sonner-toast]")
    const top = form.query()?.getBoundingClientRect().top
    if (thanks && top !== undefined) gap = top - thanks.getBoundingClientRect().bottom
    frame = requestAnimationFrame(watch)
  }
  // The first frame runs after this assignment, so watch can already write to the variable. The
  // cleanup reads it when the test ends and thus cancels the newest request, not the first.
  let frame = requestAnimationFrame(watch)
  onTestFinished(() => cancelAnimationFrame(frame))
  answerService({ "message.react": () => undefined })
  await mount(
    <ReactionPromptProvider>
      <SivoInternalToaster />
      <div className="flex h-dvh flex-col justify-end">
        <Answer message={anAnswer([aText("Yes")])} />
      </div>
    </ReactionPromptProvider>
  )
  await buttons("Bad answer").click()
  await expect.poll(() => gap).toBeGreaterThanOrEqual(0)
})

function Documents({ chatId }: { readonly chatId: string }) {
  // An output element has the status role by itself, which is how the tests find it.
  return <output>{useChatCanvas(chatId)?.length}</output>
}

it("takes the documents along with a turn that is deleted", async () => {
  const message = aQuestion()
  // Only the number of documents is read, so one empty object will do.
  let items = [{}]
  answerService({
    "canva.all": () => ({ items }),
    "message.all": () => ({ items: [] }),
    "message.delete"() {
      // Emptied before the reply, since the deletion has the documents fetched again as soon as it
      // succeeds. deletedChat is false, as the other case leaves the chat and refreshes nothing.
      items = []
      return { deletedChat: false }
    }
  })
  await mount(
    <ExampleNavigation pathname="/chat" onMove={doNothing}>
      <Answer message={message} />
      <Documents chatId={message.chatId} />
    </ExampleNavigation>
  )
  const documents = page.getByRole("status")
  await expect.element(documents).toHaveTextContent("1")
  await buttons("Delete from here").click()
  // The first click only opens the question; the deletion is sent after this second one, in the
  // dialog.
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete from here" }).click()
  await expect.element(documents).toHaveTextContent("0")
})

const ShownDocuments = ({ chatId }: { readonly chatId: string }) => (
  <output>{useCanvaVersions(chatId)?.map(({ id }) => id)}</output>
)

it("shows the documents of the version that its reader goes to, however late its messages come", async () => {
  // The ids are taken out because the documents must carry the same ones as the answer. Version 2
  // of 2 is shown, and version 1 lies before it.
  const { id, chatId, ...answer } = anAnswer([aText("Yes")], { versionCount: 2, prevVersion: 1 })
  let version = 2
  answerService({
    "canva.all": () => ({
      items: [1, 2].map((messageVersion) =>
        aCanvas({ id: `document ${messageVersion}`, chatId, messageId: id, messageVersion })
      )
    }),
    "message.setActive": (chosen: { readonly version: number }) => {
      // A list that is asked for after this tells the chosen version.
      version = chosen.version
    },
    "message.all": async () => {
      // Holds the messages back for 100 ms, so that the documents cannot count on them being there
      // at once.
      await new Promise((resolve) => setTimeout(resolve, 100))
      // Names the version that is not active: with 2 active it is 3 - 2 = 1, and with 1 active it
      // is 2.
      const canvasMessagesOffActiveBranch = [{ id, version: 3 - version }]
      return { items: [{ ...answer, id, chatId, version }], canvasMessagesOffActiveBranch }
    }
  })
  // Puts version 2 into the cache before anything is drawn, so the documents start from a known
  // active version.
  await getChatMessagesCache().refresh({ chatId })
  await mount(
    <ExampleNavigation>
      <Answer message={{ ...answer, id, chatId, version }} />
      <ShownDocuments chatId={chatId} />
    </ExampleNavigation>
  )
  const documents = page.getByRole("status")
  await expect.element(documents).toHaveTextContent("document 2")
  await buttons("Previous version").click()
  await expect.element(documents).toHaveTextContent("document 1")
})

const notices = () => document.querySelectorAll("[data-sonner-toast]").length

// No handler is given for message.react, and that is the call whose failure is to be told. The
// pulse's own calls succeed, so they add no notice.
it("says once that an opinion could not be sent", async () => {
  answerService({
    "message.checkSatisfactionPulse": () => ({ show: true, pulseId: "7" }),
    "message.answerSatisfactionPulse": () => undefined,
    "message.detailSatisfactionPulse": () => undefined
  })
  // The promise resolves with finish from an effect, thus after the answer has been drawn as
  // generating. Finishing any earlier would leave no arrival to see.
  const finish = await new Promise<() => void>((onReady) => {
    void mount(
      <>
        <SivoInternalToaster />
        <GrowingAnswer onReady={onReady} />
      </>
    )
  })
  finish()
  await buttons("Not well").click()
  await page.getByRole("radio", { name: "Too long" }).click()
  await buttons("Send").click()
  await expect.poll(notices).toBe(1)
  await expect.element(page.getByText("Thank you. That helps.")).not.toBeInTheDocument()
  // Counted again once the thanks are gone, so that a second notice which came with their closing
  // would be found.
  expect(notices()).toBe(1)
})

/** An answer that is on its way until `finish` is called. */
function GrowingAnswer({ onReady }: { readonly onReady: (finish: () => void) => void }) {
  const [isGenerating, setIsGenerating] = useState(true)
  // flushSync has the finished answer drawn before finish returns. React runs the effects of
  // children before those of their parent, so those below have run when onReady is called.
  useEffect(() => onReady(() => flushSync(() => setIsGenerating(false))), [onReady])
  const generationStatus = isGenerating ? "in-progress" : "success"
  return (
    <Answer message={anAnswer([aText("Yes")], { generationStatus })} isGenerating={isGenerating} />
  )
}

// The question needs both a yes and a pulse id: the second row has no id, and the third has an id
// but a no.
it.each([
  { says: { show: true, pulseId: "7" }, isShown: true },
  { says: { show: true, pulseId: null }, isShown: false },
  { says: { show: false, pulseId: "7" }, isShown: false }
])("asks how an answer was that the user saw arrive, when the service says $says", async (row) => {
  const asked = answerService({
    "message.checkSatisfactionPulse": () => row.says,
    "message.answerSatisfactionPulse": () => undefined
  })
  const finish = await new Promise<() => void>((onReady) => {
    void mount(<GrowingAnswer onReady={onReady} />)
  })
  // While the answer still grows, the service must not be asked at all.
  expect(asked).toEqual([])
  finish()
  await expect.poll(() => asked.length).toBe(1)
  const skip = page.getByRole("button", { name: "Don’t say" })
  await expect.poll(() => skip.elements().length).toBe(row.isShown ? 1 : 0)
  if (!row.isShown) return
  await skip.click()
  await expect.poll(() => skip.elements().length).toBe(0)
  // Skipping is sent too, with null as the reaction. The text match relies on pulseId standing
  // directly before reaction in the input.
  expect(asked.at(-1)).toContain('"pulseId":"7","reaction":null')
})

it("takes the question about an answer away when its reader goes to another version", async () => {
  answerService({ "message.checkSatisfactionPulse": () => ({ show: true, pulseId: "7" }) })
  let showVersion: (version: number) => void = doNothing
  function Versions() {
    // Zero stands for an answer still arriving, drawn as version 2. Going to 2 ends the arrival of
    // that same version, and going to 1 shows another one, whose key differs.
    const [version, setVersion] = useState(0)
    useEffect(() => {
      showVersion = (version) => flushSync(() => setVersion(version))
    }, [])
    return (
      <Answer
        message={anAnswer([aText("Yes")], { version: version || 2 })}
        isGenerating={version === 0}
      />
    )
  }
  await mount(<Versions />)
  showVersion(2)
  const skip = page.getByRole("button", { name: "Don’t say" })
  await expect.element(skip).toBeVisible()
  showVersion(1)
  await expect.poll(() => skip.query()).toBe(null)
})

it("offers nothing to do with a message before its content is there", async () => {
  answerService({})
  await mount(
    <ExampleNavigation>
      <Answer message={aQuestion({ content: null, contentOmitted: true })} />
    </ExampleNavigation>
  )
  // An inert part is out of the accessibility tree, so the button is looked up by its attribute.
  // If it were not drawn at all, the check would fail as well.
  const edit = document.querySelector('[aria-label="Edit"]')
  expect(edit?.closest("[inert]")).toBeInstanceOf(HTMLElement)
})

it("copies and reads nothing of an answer that was stopped while it thought", async () => {
  answerService({})
  const thought = { ...aText("They want a number."), _context: { type: "reasoning", startTime: 0 } }
  await mount(<Answer message={anAnswer([thought])} />)
  // Waits until the bar is drawn; otherwise the two missing buttons would prove nothing.
  await expect.element(buttons("Answer again")).toBeVisible()
  expect([buttons("Copy").query(), buttons("Read aloud").query()]).toEqual([null, null])
})

it("asks nothing about an answer that was there before", async () => {
  const asked = answerService({})
  await mount(<Answer message={anAnswer([aText("Yes")])} />)
  // Its generation was never seen, so its key was not noted and no check is sent.
  expect(asked).toEqual([])
})

/*
 * Mounts whole messages in a browser and checks what a reader sees or a screen reader hears:
 * sentences read out while an answer grows, headings and steps after a change of version, and
 * files and library links in the text. The tests of growing answers drive the component through a
 * write function that it hands out once mounted.
 */
import { useEffect, useState } from "react"
import { flushSync } from "react-dom"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerForExamples } from "../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { ExampleNavigation } from "../../service/navigation/examples/ExampleNavigation.tsx"
import { anAnswer, aText, aToolCall, MessageView } from "./examples/aMessageView.tsx"

interface Written {
  readonly text: string
  readonly isDone: boolean
}

type Write = (answer: Written) => void

/** An answer that the test writes on. */
function GrowingAnswer({ onReady }: { readonly onReady: (write: Write) => void }) {
  const [{ text, isDone }, setAnswer] = useState<Written>({ text: "", isDone: false })
  // flushSync puts each write into the page before it returns, so a test can look at the region
  // right after it.
  useEffect(() => onReady((answer) => flushSync(() => setAnswer(answer))), [onReady])
  return <MessageView isGenerating={!isDone} message={anAnswer([aText(text)])} />
}

it("reads each finished sentence of an answer out once", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "setTimeout", "clearTimeout"] })
  const heard: string[] = []
  const write = await new Promise<Write>((onReady) => {
    void mount(<GrowingAnswer onReady={onReady} />)
  })
  const region = page.getByRole("log").element()
  // What was read out leaves the region again, so the added nodes are collected as they come;
  // looking at the end would find nothing.
  const observer = new MutationObserver((changes) => {
    for (const { addedNodes } of changes) {
      heard.push(...Array.from(addedNodes, ({ textContent }) => textContent ?? ""))
    }
  })
  observer.observe(region, { childList: true, subtree: true })

  const answer =
    "# Cheese\n\nIt **keeps** for 3.5 days. After that it runs away.\n\n```\nrm -rf\n```\n\nEnd"
  // The text has 82 characters and arrives in slices of 20, 30 and so on to 80. The slice of 30
  // ends right after "3.5", and the one of 80 ends with the "E" of "End".
  for (let length = 20; length <= answer.length; length += 10) {
    write({ text: answer.slice(0, length), isDone: false })
    await vi.advanceTimersByTimeAsync(1000)
  }
  write({ text: answer, isDone: true })
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  // The point in 3.5 ends no sentence, the code block is left out, and "End" is read without a
  // full stop because the answer is done.
  expect(heard).toEqual(["Cheese", "It keeps for 3.5 days.", "After that it runs away.", "End"])
  expect(region.textContent).toBe("")
})

it("reads another version of an answer out from its beginning", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "setTimeout", "clearTimeout"] })
  const write = await new Promise<Write>((onReady) => {
    void mount(<GrowingAnswer onReady={onReady} />)
  })
  const region = page.getByRole("log").element()
  write({ text: "Yes. It does. Always.", isDone: true })
  expect(region.textContent).toBe("Yes.It does.Always.")
  write({ text: "", isDone: false })
  write({ text: "# Cheese\n\nIt keeps", isDone: false })
  await vi.advanceTimersByTimeAsync(1000)
  // "It keeps" has no end yet and the answer still grows, so only the heading is read.
  await expect.poll(() => region.textContent).toBe("Cheese")
  vi.useRealTimers()
})

it("shows the headings and the steps of the version that the reader has gone to", async () => {
  await page.viewport(2000, 800)
  const steps = Array.from({ length: 120 }, (_, index) => aToolCall({ id: String(index) }))
  const versions = [
    anAnswer([...steps, aText("# One\n\n# Same\n\n# Same")], { version: 1 }),
    anAnswer([...steps.slice(0, 20), aText("# Two\n\n# Three")], { version: 2 })
  ] as const
  const Versions = () => {
    // The same MessageView stays mounted when the version changes, so what it keeps between
    // renders has to follow the new message.
    const [index, setIndex] = useState<0 | 1>(0)
    return (
      <div className="@container/page">
        <button onClick={() => setIndex(1)}>Next version</button>
        <MessageView message={versions[index]} />
      </div>
    )
  }
  await mount(<Versions />)
  const outline = page.getByRole("navigation")
  await expect.element(outline).toHaveTextContent("In this answerOneSameSame")
  await page.getByRole("button", { name: /^Worked/ }).click()
  await expect.element(page.getByRole("button", { name: /earlier steps/ })).toBeVisible()
  await page.getByRole("button", { name: "Next version" }).click()
  await expect.element(outline).toHaveTextContent("In this answerTwoThree")
  // The list stays open and holds the 20 steps of the second version, not those of the first.
  expect(page.getByRole("listitem").elements()).toHaveLength(20)
})

it("opens a long list of steps from the line that sums it up", async () => {
  const steps = Array.from({ length: 7 }, (_, index) => aToolCall({ id: String(index) }))
  await mount(<MessageView message={anAnswer(steps)} />)
  await page.getByRole("button", { name: "Worked for 1s Searched the web 7 times" }).click()
  await expect.element(page.getByRole("listitem").nth(6)).toHaveTextContent("Searched the web")
})

it("saves a file from the place that the text gives it", async () => {
  answerForExamples()
  const file = { fileName: "contract.pdf", url: "/contract.pdf", uri: "doclib://a/contract" }
  const message = anAnswer([
    { type: "file_url", ...file },
    aText("- See [it](doclib://a/contract) first")
  ])
  await mount(
    <ExampleAccount>
      <MessageView message={message} />
    </ExampleAccount>
  )
  await expect.element(page.getByRole("button", { name: "Download contract.pdf" })).toBeEnabled()
  // The one list item is the bullet of the text, so the file is not listed a second time.
  expect(page.getByRole("listitem").elements().length).toBe(1)
})

it("leads to the document of a library that the text links", async () => {
  await mount(
    <ExampleNavigation>
      <MessageView message={anAnswer([aText("See [the offer](doclib://contracts/offer).")])} />
    </ExampleNavigation>
  )
  // The first part of the library uri becomes the library in the path and the second the document
  // in the query.
  await expect
    .element(page.getByRole("link", { name: "the offer" }))
    .toHaveAttribute("href", "/libraries/contracts?document=offer")
})

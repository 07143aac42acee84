import { useEffect, useState } from "react"
import { flushSync } from "react-dom"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerForExamples } from "../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { anAnswer, aText, aToolCall, MessageView } from "./examples/aMessageView.tsx"

interface Written {
  readonly text: string
  readonly isDone: boolean
}

type Write = (answer: Written) => void

/** An answer that the test writes on. */
function GrowingAnswer({ onReady }: { readonly onReady: (write: Write) => void }) {
  const [{ text, isDone }, setAnswer] = useState<Written>({ text: "", isDone: false })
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
  const observer = new MutationObserver((changes) => {
    for (const { addedNodes } of changes) {
      heard.push(...Array.from(addedNodes, ({ textContent }) => textContent ?? ""))
    }
  })
  observer.observe(region, { childList: true, subtree: true })

  const answer =
    "# Cheese\n\nIt **keeps** for 3.5 days. After that it runs away.\n\n```\nrm -rf\n```\n\nEnd"
  for (let length = 20; length <= answer.length; length += 10) {
    write({ text: answer.slice(0, length), isDone: false })
    await vi.advanceTimersByTimeAsync(1000)
  }
  write({ text: answer, isDone: true })
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect(heard).toEqual(["Cheese", "It keeps for 3.5 days.", "After that it runs away.", "End"])
  expect(region.textContent).toBe("")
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
  expect(page.getByRole("listitem").elements().length).toBe(1)
})

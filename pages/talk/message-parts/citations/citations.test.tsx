/*
 * Renders whole answers in a browser and uses their citations as a reader would: by hovering,
 * clicking and pressing Escape. It covers the way from a citation to its tooltip or dialog, which
 * the tests of the plain functions leave out.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { AFP_SOURCE_NAME } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { anAnswer, aText, MessageView } from "../examples/aMessageView.tsx"

it("shows the passage that a sentence rests on, and leads to its source", async () => {
  answerForExamples()
  const message = anAnswer(
    [aText("The price fell in April"), { type: "reference", referenceIds: ["1"] }, aText(".")],
    {
      references: [
        {
          id: 1,
          title: "Dairy futures",
          url: "https://exchange.example/18",
          snippets: ["Butter is stable this year. Prices fell again in April."]
        }
      ]
    }
  )
  await mount(
    <ExampleAccount>
      <MessageView message={message} />
    </ExampleAccount>
  )
  const citation = page.getByRole("link", { name: "Source 1: Dairy futures" })
  await expect.element(citation).toHaveAttribute("href", "https://exchange.example/18")
  await citation.hover()
  // Origin, title and passage follow each other without spaces because they are separate elements.
  // The passage is the second sentence of the snippet; the first one, about butter, shows until
  // the choice is made, so the assertion has to wait.
  await expect
    .element(page.getByRole("tooltip"))
    .toHaveTextContent("exchange.exampleDairy futuresPrices fell again in April.")
})

it("opens articles of a news agency here, wherever an answer names them", async () => {
  answerForExamples()
  const text = "See [the report](afp://afp.milk)"
  const article = { id: 1, title: "Milk price falls", source: AFP_SOURCE_NAME, url: "afp.milk" }
  const message = anAnswer([aText(text), { type: "reference", referenceIds: ["1"] }, aText(".")], {
    references: [article]
  })
  await mount(
    <ExampleAccount>
      <MessageView message={message} />
    </ExampleAccount>
  )
  const dialog = page.getByRole("dialog", { name: "Milk price falls" })
  for (const name of ["the report", "Source 1: Milk price falls", "Milk price falls"]) {
    // Without `exact`, the bare title would also match the button whose name starts with "Source
    // 1:".
    await userEvent.click(page.getByRole("button", { name, exact: true }))
    await expect.element(dialog).toBeVisible()
    await userEvent.keyboard("{Escape}")
    // The dialog must be gone before the next round, or its visibility would prove nothing about
    // the next click.
    await expect.poll(() => dialog.query()).toBeNull()
  }
})

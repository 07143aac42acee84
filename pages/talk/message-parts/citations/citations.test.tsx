import { expect, it } from "vitest"
import { page } from "vitest/browser"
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
  await expect
    .element(page.getByRole("tooltip"))
    .toHaveTextContent("exchange.exampleDairy futuresPrices fell again in April.")
})

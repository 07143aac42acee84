/*
 * Checks which accent1 a chart ends up with when its part links to a theme override, by writing a
 * deck, reading it back and resolving the colour in the context that chartColorContext gives.
 */
import { expect, it } from "vitest"
import { resolveColor } from "../../../../office-files/index.ts"
import { chart } from "../../../fixtures/deckElements.ts"
import { writeDeck } from "../../../fixtures/writeDeck.ts"
import { readPptx } from "../../deck/readPptx.ts"
import { createComputedView } from "../createComputedView.ts"
import { slideComputeContext } from "../slideComputeContext.ts"
import { chartColorContext } from "./computeChartElement.ts"

const override = (content: string) => ({
  type: "themeOverride",
  path: "ppt/theme/themeOverride#.xml",
  contentType: "x/x",
  content: `<a:themeOverride xmlns:a="a">${content}</a:themeOverride>`
})

it("gives a chart the colours that it brought along, and the slide's without any", () => {
  const colors = `<a:clrScheme name="Old"><a:accent1><a:srgbClr val="123456"/></a:accent1></a:clrScheme>`
  const deck = writeDeck({
    slides: [
      [
        chart("<c:chartSpace/>", { links: [override(colors)] }),
        chart("<c:chartSpace/>", { links: [override("")] }),
        chart("<c:chartSpace/>")
      ]
    ]
  })
  const model = readPptx(deck)
  const context = slideComputeContext(model, model.slides[0]!, 1)
  const accents = createComputedView(model).slides[0]!.elements.map((element) => {
    // The override is linked from the chart's own part, so that path is needed here and not the
    // slide's.
    const partPath = element.kind === "chart" ? element.relationship!.targetPartPath! : ""
    const chartContext = chartColorContext(context, partPath)
    return resolveColor(chartContext, { kind: "scheme", scheme: "accent1" })?.hex
  })
  // The second chart has an override without a colour scheme. It must act like the third, which
  // has none, and show the accent1 of the slide.
  expect(accents).toEqual(["#123456", "#4472C4", "#4472C4"])
})

/*
 * Runs a small deck through reading, computing and adapting, then checks that the normalized
 * diagnostics and the coverage counts agree with what was put in. The adapter's warnings come from
 * the real run, while those of the document and the renderer are made by hand, so that all three
 * sources meet in one list.
 */
import { expect, it } from "vitest"
import { group, textBox } from "../../fixtures/deckElements.ts"
import { writeDeck } from "../../fixtures/writeDeck.ts"
import { createComputedView } from "../../reading/computed/createComputedView.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import { adaptSlide } from "../adapter/adaptSlide.ts"
import type { RendererAdapterDiagnostic } from "../adapter/RendererAdapterDiagnostic.ts"
import { buildSupportCoverage } from "./buildSupportCoverage.ts"
import {
  normalizeDocumentDiagnostics,
  normalizeRendererAdapterDiagnostics,
  normalizeRendererWarningDiagnostics
} from "./normalizeDiagnostics.ts"

it("counts what went in, what came out and what went wrong", () => {
  const model = readPptx(
    writeDeck({
      slides: [
        [textBox("a"), group([textBox("b")])],
        [group([], { childSpace: [0, 0, 0, 1] }), "<p:odd/>"],
        [textBox("not rendered")]
      ]
    })
  )
  const view = createComputedView(model)
  const warnings: RendererAdapterDiagnostic[] = []
  // Only two of the three slides are adapted, so the third must show up in the coverage with an
  // input but no output. `adaptSlide` also fills `warnings`, which is why the diagnostics are put
  // together after this line.
  const rendered = view.slides.slice(0, 2).map((slide) => adaptSlide(slide, warnings))
  const handle = { partPath: "ppt/a.xml" }
  const diagnostics = [
    ...normalizeDocumentDiagnostics([{ severity: "warning", code: "c", message: "m", handle }]),
    ...normalizeRendererAdapterDiagnostics(warnings),
    ...normalizeRendererWarningDiagnostics([
      { feature: "text.overflow", message: "m", context: { slideNumber: 1 } },
      { feature: "font.notFound", message: "m" }
    ])
  ]
  expect(diagnostics[0]).toEqual({
    source: "document",
    severity: "warning",
    code: "c",
    message: "m",
    sourcePartPath: "ppt/a.xml",
    handle
  })
  // The renderer's two warnings end the list, so the overflow is last but one however many the
  // adapter reported.
  expect(diagnostics.at(-2)).toMatchObject({
    severity: "error",
    code: "renderer.text.overflow",
    slideNumber: 1
  })
  const nothing = { skippedElements: 0, unresolvedElements: 0, fallbackElements: 0, warnings: 0 }
  // The four warnings are the document's, two on slide 2 and the missing font. Only the two on
  // slide 2 count for a slide, and the overflow on slide 1 is an error, so that slide stays at 0.
  expect(buildSupportCoverage(view, rendered, diagnostics)).toEqual({
    overall: {
      inputElements: 6,
      outputElements: 4,
      skippedElements: 1,
      unresolvedElements: 0,
      fallbackElements: 1,
      warnings: 4
    },
    slides: [
      { slideNumber: 1, inputElements: 3, outputElements: 3, ...nothing },
      {
        ...nothing,
        slideNumber: 2,
        inputElements: 2,
        outputElements: 1,
        skippedElements: 1,
        fallbackElements: 1,
        warnings: 2
      },
      { slideNumber: 3, inputElements: 1, outputElements: 0, ...nothing }
    ]
  })
})

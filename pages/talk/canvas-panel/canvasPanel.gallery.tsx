/*
 * Shows the document panel beside a chat in several states: a long name, a corrected version, and
 * documents of other types. Each example is made by open, which varies one written record, answers
 * the service's calls with it and opens it in an ExampleChat.
 */
import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSyntheticDraftCanva } from "#shared/records/chat/getSyntheticDraftCanva.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { aClientEnv } from "../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { ExampleChat } from "./examples/ExampleChat.tsx"

const report = `# The year at the dairy

Milk came late, and the cheese with it. **Three** batches won a prize.

| Month | Wheels |
| --- | ---: |
| May | 120 |
| June | 164 |
`

/**
 * The base of all examples. Its draftId is the parentId that the corrected version names below.
 */
const written = getSyntheticDraftCanva(
  { type: "draft_canva", draftId: "report", content: report, title: "The year at the dairy" },
  { chatId: "gallery" }
)

/** What is typed there cannot be saved. */
function open(fields: Partial<CanvasRecord>, ...others: readonly CanvasRecord[]) {
  // The fields come last, so an example can replace the type, the content or even the version;
  // otherwise it is version 1, a finished document.
  const canva = { ...written, version: 1, ...fields }
  return {
    Example: function Example() {
      // The initializer runs during the first render, before ExampleChat below it renders and asks
      // the service. An effect would run after the children had rendered. Later renders do not
      // repeat it.
      useState(() =>
        answerService({
          "user.session": () => aSession(),
          "client.env": () => aClientEnv(),
          "canva.all": () => ({ items: [canva, ...others] })
        })
      )
      return <ExampleChat chatId={canva.chatId} opened={canva} />
    },
    frameHeight: 600
  }
}

export default {
  title: "The document beside a chat",
  examples: {
    "A text with a long name": open({ title: "Donaudampfschifffahrt".repeat(5) }),
    "A version that has corrections": open(
      {},
      { ...written, version: 2, role: "user", order: 1, parentId: "report", parentVersion: 1 }
    ),
    "A table": open({ type: "table", content: "Month,Wheels\nMay,120\nJune,164\n" }),
    Code: open({
      type: "code",
      options: { language: "typescript" },
      content: "export const countWheels = (wheels: readonly Wheel[]) => wheels.length\n"
    }),
    "A presentation": open({ type: "presentation", content: "" })
  }
} satisfies GallerySection

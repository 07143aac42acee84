/*
 * Shows the sources panel of a citing answer as a gallery example. The example account wraps the
 * panel, and a flex row of fixed height pushes it to the end, as it would stand next to a chat.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { aCitingAnswer } from "./examples/aCitingAnswer.ts"
import { ReferencesPanelContent } from "./ReferencesPanelContent.tsx"

/** Beside a chat, which leaves it so much room. */
function Sources() {
  // Passed as an initializer, so it runs in the first render, before the panel below renders, and
  // is not repeated when this component renders again.
  useState(answerForExamples)
  return (
    <ExampleAccount>
      <div className="flex h-90 justify-end">
        <ReferencesPanelContent message={aCitingAnswer} onClose={() => {}} />
      </div>
    </ExampleAccount>
  )
}

export default {
  title: "Sources beside an answer",
  examples: { Sources: { Example: Sources, frameHeight: 380, isWindow: true } }
} satisfies GallerySection

/*
 * Shows steps in the gallery with their details open, with links into the app, and with content
 * too long for its place. The examples are fixed data passed to `Steps`; `Opened` wraps those
 * whose rows should be seen open and clicks them after they are mounted.
 */
import { useLayoutEffect, useRef, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { exampleSteps } from "./examples/exampleSteps.ts"
import { Steps } from "./examples/Steps.tsx"
import type { HarnessStep } from "./HarnessStep.ts"
import type { HarnessStepActions } from "./HarnessStepLine.tsx"

/** Opens all rows in it, as a click would. */
function Opened({ children }: { readonly children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null)
  // A layout effect runs before the browser paints, so the rows are not first seen closed. The
  // empty dependency list makes it a single pass: a row closed by hand afterwards stays closed.
  useLayoutEffect(() => {
    // Only closed rows match, as a click on an open one would close it. The list is static, so it
    // does not shrink while the clicks change the attribute.
    const openers = ref.current?.querySelectorAll<HTMLElement>("[aria-expanded=false]") ?? []
    for (const opener of openers) opener.click()
  }, [])
  return <div ref={ref}>{children}</div>
}

const picture: HarnessStep = {
  id: "picture",
  kind: "generate_image",
  state: "running",
  prompt: "A cheese label with a low tide"
}

/**
 * 156 characters without a space, so a line can break only where the styles allow it inside a
 * word.
 */
const word = "Milchpreisentwicklungsvergleichstabelle".repeat(4)
/**
 * Puts the long word wherever a step shows text: command, output, tool name, argument names,
 * preview, warning, address, search result, file name and diff.
 */
const longSteps: readonly HarnessStep[] = [
  { id: "a", kind: "command_tool", state: "running", command: `echo ${word}`, output: word },
  {
    id: "b",
    kind: "tool_call",
    state: "failed",
    toolName: word,
    arguments: { [word]: word },
    result: `Error: ${word}`,
    inlinePreview: word,
    warnings: [word]
  },
  { id: "c", kind: "open_url", state: "done", url: `https://${"milk".repeat(12)}.test/${word}` },
  {
    id: "d",
    kind: "web_search",
    state: "done",
    query: word,
    results: [{ title: word, url: `https://${"milk".repeat(12)}.test/` }]
  },
  {
    id: "e",
    kind: "write_file",
    state: "done",
    operations: [
      {
        operationType: "create",
        uri: "a",
        fileName: `${word}.md`,
        linesAdded: 12_345,
        linesRemoved: 0,
        diffBlocks: [{ removed: "", added: `${word}\n${word}` }]
      }
    ]
  }
]

/**
 * Picked by id from the shared examples. An id that is no longer there drops out without an error.
 */
const leadingSteps = exampleSteps.filter(({ id }) =>
  ["spawn", "process", "open", "cron"].includes(id)
)

/**
 * The handler does nothing, as the gallery has no place to go to; it is there so that the steps
 * are given one.
 */
const actions: HarnessStepActions = {
  onStepTargetClick: () => {},
  openableCollections: new Set(["loops", "subagents", "background_processes"])
}

export default {
  title: "Steps with details",
  examples: {
    Open: () => (
      <Opened>
        <Steps steps={exampleSteps} />
      </Opened>
    ),
    "With places to go to": () => <Steps steps={leadingSteps} actions={actions} />,
    "Drawing a picture": () => (
      <Opened>
        <Steps steps={[picture]} />
      </Opened>
    ),
    "Long words, narrow": () => (
      <Opened>
        <Steps steps={longSteps} width={300} />
      </Opened>
    )
  }
} satisfies GallerySection

/*
 * Renders a tiny component around usePanelExitValue and walks it through opening, changing,
 * leaving and being gone.
 */
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished } from "vitest"
import { usePanelExitValue } from "./PanelPresence.tsx"

interface PanelProps {
  readonly value: string
  readonly isPanelPresent: boolean
  readonly isPanelRequested: boolean
}

const Panel = ({ value, ...panel }: PanelProps) => usePanelExitValue(value, panel) ?? "nothing"

it("keeps what a panel showed until it has left", () => {
  const container = document.createElement("div")
  const root = createRoot(container)
  onTestFinished(() => root.unmount())
  // One root serves all calls, so the hook keeps its state between them; flushSync makes the text
  // readable at once.
  const show = (value: string, isPanelRequested: boolean, isPanelPresent: boolean) => {
    flushSync(() => root.render(<Panel {...{ value, isPanelRequested, isPanelPresent }} />))
    return container.textContent
  }
  expect(show("a", false, true)).toBe("nothing")
  expect(show("a", true, true)).toBe("a")
  expect(show("b", true, true)).toBe("b")
  // The new value "c" is ignored, as the panel is no longer requested.
  expect(show("c", false, true)).toBe("b")
  expect(show("c", false, false)).toBe("nothing")
})

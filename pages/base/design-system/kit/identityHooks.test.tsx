import { useEffect } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { expect, it } from "vitest"
import { useSivoStableCallback } from "./useSivoStableCallback.ts"
import { useSivoStructuralSharing } from "./useSivoStructuralSharing.ts"

/** What an effect that depends on the hook's result sees while the component is drawn with `values`. */
function seenByEffect<Value, Result>(
  useHook: (value: Value) => Result,
  values: readonly Value[]
): Result[] {
  const seen: Result[] = []
  function Probe({ value }: { readonly value: Value }) {
    const result = useHook(value)
    useEffect(() => {
      seen.push(result)
    }, [result])
    return null
  }
  const root = createRoot(document.createElement("div"))
  for (const value of values) flushSync(() => root.render(<Probe value={value} />))
  return seen
}

it("shares what is deeply equal and lets the rest change", () => {
  const first = { sizes: [1, 2], at: new Date(5), deep: { name: "a", read: false } }
  const equal = { sizes: [1, 2], at: new Date(5), deep: { name: "a", read: false } }
  const changed = { sizes: [1, 2], at: new Date(5), deep: { name: "a", read: true } }
  const seen = seenByEffect(useSivoStructuralSharing, [first, equal, changed])
  expect(seen).toEqual([first, changed])
  expect(seen[0]).toBe(first)
  expect(seen[1]?.sizes).toBe(first.sizes)
  expect(seen[1]?.at).toBe(first.at)
})

it("shares the equal parts of a value that is new in every drawing", () => {
  const seen = seenByEffect(
    () => useSivoStructuralSharing({ sizes: [1, 2], onClick: () => {} }),
    ["first", "second"]
  )
  expect(seen).toHaveLength(2)
  expect(seen[1]?.sizes).toBe(seen[0]?.sizes)
})

it("keeps one callback that calls the latest", () => {
  const seen = seenByEffect(useSivoStableCallback<[number], number>, [
    (number) => number + 1,
    (number) => number * 10
  ])
  expect(seen.map((callback) => callback(5))).toEqual([50])
})

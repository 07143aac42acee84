/*
 * Mounts a nested definition against a catalogue of one component and compares the HTML that comes
 * out.
 */
import type { ReactNode } from "react"
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { createLlmRenderer } from "./createLlmRenderer.tsx"

it("draws what the catalogue has, and its fallback for the rest", async () => {
  const Renderer = createLlmRenderer({
    components: {
      Box: ({ id, children }: { id?: string; children?: ReactNode }) => (
        <section id={id}>{children ?? "empty"}</section>
      )
    },
    onUnknownComponent: ({ name }) => <em>{name}</em>
  })
  // An empty list reaches Box as undefined, so its own "empty" shows. Plain objects inherit
  // "constructor", which must still count as unknown.
  const children = [
    { name: "Box", props: { children: "text" } },
    { name: "Box", props: { children: [] } },
    { name: "constructor" }
  ]
  await mount(<Renderer definition={{ name: "Box", props: { id: "outer", children } }} />)
  expect(document.querySelector("#outer")?.innerHTML).toBe(
    "<section>text</section><section>empty</section><em>constructor</em>"
  )
})

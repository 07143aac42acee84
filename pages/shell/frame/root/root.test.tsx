/*
 * Tests two small parts of the page's root in a real browser: the flag for the first painting, and
 * the preview of a link's address. Both change some time after mounting, so the checks poll.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  InitialClientRenderProvider,
  useIsInitialClientRender
} from "./InitialClientRenderProvider.tsx"
import { LinkUrlPreview } from "./LinkUrlPreview.tsx"

const text = () => document.body.innerText

it("tells the first painting from all later ones", async () => {
  const seen: boolean[] = []
  function Page() {
    seen.push(useIsInitialClientRender())
    return null
  }
  await mount(
    <InitialClientRenderProvider>
      <Page />
    </InitialClientRenderProvider>
  )
  // Only the first and the last value count, as the number of renderings between them is not
  // fixed.
  await expect.poll(() => [seen[0], seen.at(-1)]).toEqual([true, false])
})

it("says where a link out of the app leads, and nothing of the app's own pages", async () => {
  await mount(
    <>
      <LinkUrlPreview />
      <a href="https://harbour.example/tides?day=1">Tides</a>
      <a href="/work">Work</a>
    </>
  )
  const [outer, own] = document.querySelectorAll("a")
  // Focus works like the pointer here. The preview comes after a short rest, and the address can
  // only come from it, since the link's own text is "Tides".
  outer!.focus()
  await expect.poll(text).toContain("https://harbour.example/tides?day=1")
  own!.focus()
  await expect.poll(text).not.toContain("harbour.example")
})

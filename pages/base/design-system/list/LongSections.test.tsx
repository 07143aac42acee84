/*
 * Mounts a section far down in a scroller and checks that its row gets drawn once the block above
 * it is removed.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { LongSections } from "./LongSections.tsx"

it("draws rows that come into sight because something above went away", async () => {
  await mount(<UnderOthers />)
  const row = page.getByText("Cold room")
  await expect.element(row).not.toBeInTheDocument()
  // The scroller stands at 0 before and after, so the list moves up by 3000 px without being
  // scrolled. Listening for scrolling alone would leave the row undrawn.
  await page.getByRole("button", { name: "Search" }).click()
  await expect.element(row).toBeVisible()
})

function UnderOthers() {
  const [isSearched, setSearched] = useState(false)
  return (
    <div style={{ height: 400, overflow: "auto" }}>
      <button type="button" onClick={() => setSearched(true)}>
        Search
      </button>
      {!isSearched && <div style={{ height: 3000 }} />}
      <LongSections
        sections={[{ key: "rooms", title: "Rooms", items: ["Cold room"] }]}
        renderRow={(name) => <p>{name}</p>}
      />
    </div>
  )
}

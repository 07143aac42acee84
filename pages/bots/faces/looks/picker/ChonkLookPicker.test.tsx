/*
 * Drives the picker in a browser by arrow keys and records each look that it hands out.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { kivetAvatarAxesOf, kivetAvatarLook, SEEDED_COATS, type KivetLook } from "../looks.ts"
import { ChonkLookPicker } from "./ChonkLookPicker.tsx"

it("leads by keys from coat to coat, and leaves the rest of a look as it is", async () => {
  // Starting from the first coat makes the expected places plain numbers.
  const look: KivetLook = { ...kivetAvatarLook("scout"), coat: SEEDED_COATS[0]! }
  const picked: KivetLook[] = []
  // The worn look comes in as a prop, so each pick has to be fed back; otherwise the second arrow
  // would start from the first coat again and never reach the third.
  function Picker() {
    const [worn, setWorn] = useState(look)
    const pick = (next: KivetLook): void => {
      picked.push(next)
      setWorn(next)
    }
    const axes = kivetAvatarAxesOf("scout")
    return (
      <ChonkLookPicker
        botId="scout"
        name="Scout"
        axes={axes}
        look={worn}
        isLocked={false}
        onPick={pick}
      />
    )
  }
  await mount(<Picker />)
  const plane = page.getByRole("slider", { name: "Coat" })
  ;(plane.element() as HTMLElement).focus()
  await userEvent.keyboard("{ArrowRight}{ArrowRight}{ArrowLeft}")
  expect(picked.map(({ coat }) => SEEDED_COATS.indexOf(coat))).toEqual([1, 2, 1])
  expect(picked[0]).toEqual({ ...look, coat: SEEDED_COATS[1] })
})

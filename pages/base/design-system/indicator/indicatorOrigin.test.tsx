/*
 * Measures a mark of 40 by 2 pixels in a fixed trigger, then moves and hides the trigger.
 */
import { expect, it } from "vitest"
import { mount } from "../gallery/mount.tsx"
import { readIndicatorOrigin, resolveIndicatorOrigin } from "./indicatorOrigin.ts"

it("finds an indicator again after its trigger has moved, and none that is not shown", async () => {
  await mount(
    <div id="trigger" style={{ position: "fixed", left: 100, top: 20, width: 48, height: 28 }}>
      <i style={{ position: "absolute", left: 4, top: 2, width: 40, height: 2 }} />
    </div>
  )
  const trigger = document.getElementById("trigger")!
  const indicator = trigger.querySelector("i")!
  const origin = readIndicatorOrigin(indicator)!
  expect(origin).toEqual({ trigger, offsetLeft: 4, offsetTop: 2, width: 40, height: 2 })
  // The origin holds offsets, not window positions: the new left edge is 60 + 4 = 64, the top
  // stays 20 + 2 = 22.
  trigger.style.left = "60px"
  expect(resolveIndicatorOrigin(origin)).toEqual({ left: 64, top: 22, width: 40, height: 2 })
  // Without a display both boxes measure 0 by 0, so each function gives null.
  trigger.style.display = "none"
  expect([resolveIndicatorOrigin(origin), readIndicatorOrigin(indicator)]).toEqual([null, null])
})

/*
 * Checks how the room is divided at an unknown, a wide, a narrow and a very narrow width.
 */
import { expect, it } from "vitest"
import { getChatSidePanelSizes } from "./getChatSidePanelSizes.ts"

// At 500 pixels the chat takes 400, or 80 percent; the panel's minimum of 56 is cut to 20.
it.each([
  { width: 0, chatMin: 0, side: { min: 0, default: 46, max: 100 } },
  { width: 2000, chatMin: 20, side: { min: 14, default: 46, max: 80 } },
  { width: 500, chatMin: 80, side: { min: 20, default: 20, max: 20 } },
  { width: 320, chatMin: 100, side: { min: 0, default: 0, max: 0 } }
])("shares $width px", ({ width, chatMin, side }) => {
  expect(getChatSidePanelSizes(width)).toEqual({
    chatMinSize: chatMin,
    sidePanelMinSize: side.min,
    sidePanelDefaultSize: side.default,
    sidePanelMaxSize: side.max
  })
})

/*
 * Plays the key sequence against the mounted component and moves fake timers through its phases,
 * from nothing drawn to falling, fading and gone.
 */
import { flushSync } from "react-dom"
import { expect, it, onTestFinished, vi } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { KonamiMatrixEasterEgg } from "./KonamiMatrixEasterEgg.tsx"

const code = "ArrowUp ArrowUp ArrowDown ArrowDown ArrowLeft ArrowRight ArrowLeft ArrowRight b a"

/**
 * Events bubble, so keys sent to the input still reach the listener on the window. flushSync
 * renders what they set off before the next line looks.
 */
const press = (keys: string, target: EventTarget = window) =>
  flushSync(() => {
    for (const key of keys.split(" ")) {
      target.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true }))
    }
  })
const drops = () =>
  Array.from(document.querySelectorAll<SVGElement>(".konami-matrix-easter-egg__logo-drop"))

it("rains for those who know the keys, and stops by itself", async () => {
  await mount([<KonamiMatrixEasterEgg key="egg" />, <input key="field" />])
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  press(code.replace("b", "c"))
  press(code, document.querySelector("input")!)
  expect(drops()).toEqual([])

  // With the extra ArrowUp eleven keys are pressed, and the last ten still match.
  press(`ArrowUp ${code}`)
  const drift = drops().map((drop) => drop.style.getPropertyValue("--drop-drift"))
  expect(drift.slice(0, 3)).toEqual(["28px", "-28px", "28px"])
  // At 6000 ms the fading begins and the drops are still there. Its own timer then takes 700 ms,
  // which the next 1000 cover.
  flushSync(() => vi.advanceTimersByTime(6000))
  expect(drops()).not.toEqual([])
  flushSync(() => vi.advanceTimersByTime(1000))
  expect(drops()).toEqual([])
})

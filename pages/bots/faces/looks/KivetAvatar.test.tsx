/*
 * Seeks the running strip animation to two moments and checks that the frame due then stands
 * exactly where the face stands, whichever way the text around it runs.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { KivetAvatar } from "./KivetAvatar.tsx"

it.each(["ltr", "rtl"])(
  "shows each frame of a face that moves in its place, also in %s",
  async (dir) => {
    await mount(
      <div dir={dir}>
        <KivetAvatar botId="scout" name="Scout" size="portrait" state="needs" />
      </div>
    )
    const face = page.getByRole("img", { name: "Scout" }).element()
    const frames = [...face.querySelectorAll("svg")].map((badge) => badge.parentElement!)
    const measure = () => {
      const [animation] = face.getAnimations({ subtree: true })
      const { left } = face.getBoundingClientRect()
      return [0, 1000].map((time, place) => {
        animation!.pause()
        // The delay of a looping strip is zero or negative, so adding it makes the time count from
        // the first frame: 0 falls into the one of 900 ms, 1000 into the one of 300 ms after it.
        animation!.currentTime = time + animation!.effect!.getTiming().delay!
        return frames[place]!.getBoundingClientRect().left - left
      })
    }
    // A page that has just begun may not have laid it out yet.
    await expect.poll(measure).toEqual([0, 0])
  }
)

/*
 * Checks in a real layout that the list shows as many items as its width allows, and counts the
 * rest.
 */
import { expect, it } from "vitest"
import { mount } from "../gallery/mount.tsx"
import { SivoListTruncator } from "./SivoListTruncator.tsx"

// With gaps of 8 pixels, three boxes need 3 × 40 + 2 × 8 = 136. At 128 even two boxes and the
// count are too wide, so one box and "+2" remain, at 88.
it("follows its own width", async () => {
  await mount(
    <div id="room" style={{ width: 100 }}>
      <SivoListTruncator className="gap-2" renderOverflow={(count) => <Box text={`+${count}`} />}>
        <Box text="a" />
        <Box text="b" />
        <Box text="c" />
      </SivoListTruncator>
    </div>
  )
  const room = document.getElementById("room")!
  expect(room.innerText.split("\n")).toEqual(["a", "+2"])
  room.style.width = "136px"
  // Setting the width draws nothing anew; the list hears of it later through its observer, hence
  // the polling.
  await expect.poll(() => room.innerText.split("\n")).toEqual(["a", "b", "c"])
  room.style.width = "128px"
  await expect.poll(() => room.innerText.split("\n")).toEqual(["a", "+2"])
})

function Box({ text }: { readonly text: string }) {
  return <div style={{ width: 40 }}>{text}</div>
}

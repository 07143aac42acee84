/*
 * Browser tests of how Image finds its renderer: the provider keeps its first one, and a missing
 * provider is an error.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { Image, ImageRendererProvider } from "./Image.tsx"

it("stays with the first renderer of the page", async () => {
  await mount(<Page />)
  await userEvent.click(page.getByRole("button"))
  await expect.element(page.getByText("Second plan by the first")).toBeVisible()
})

/**
 * One click changes both the alt text and the renderer's closure. The new alt redraws the memoized
 * Image; a replaced renderer would print "by the second".
 */
function Page() {
  const [count, setCount] = useState("First")
  return (
    <ImageRendererProvider renderer={({ alt }) => <p>{`${alt} by the ${count.toLowerCase()}`}</p>}>
      <Image src="plan.png" alt={`${count} plan`} width={8} height={8} />
      <button type="button" onClick={() => setCount("Second")}>
        Change
      </button>
    </ImageRendererProvider>
  )
}

it("draws nothing without a renderer", async () => {
  await expect(mount(<Image src="plan.png" alt="" width={8} height={8} />)).rejects.toThrow(
    "Image must be used within ImageRendererProvider"
  )
})

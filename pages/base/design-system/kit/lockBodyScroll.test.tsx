import { expect, it } from "vitest"
import { lockBodyScroll } from "./lockBodyScroll.ts"

it("lets the page scroll again when the last holder has let go", () => {
  const { style } = document.body
  style.overflow = "clip"
  const [first, second] = [lockBodyScroll(), lockBodyScroll()]
  first()
  first()
  expect(style.overflow).toBe("hidden")
  second()
  expect(style.overflow).toBe("clip")
  style.overflow = ""
})

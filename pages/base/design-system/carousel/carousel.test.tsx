/*
 * Walks through three slides by button and by key, in both horizontal directions and upright. Each
 * step starts from the slide where the last one ended, so their order matters.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoCarousel, SivoCarouselItem } from "./SivoCarousel.tsx"

it.each([
  { dir: "ltr", orientation: "horizontal", ahead: "{ArrowRight}" },
  { dir: "rtl", orientation: "horizontal", ahead: "{ArrowLeft}" },
  { dir: "ltr", orientation: "vertical", ahead: "{ArrowDown}" }
] as const)(
  "goes from slide to slide ($dir, $orientation)",
  async ({ dir, orientation, ahead }) => {
    // The fixed width and height bound the viewport; upright, it could not scroll without a
    // height.
    await mount(
      <div dir={dir} style={{ width: 300 }}>
        <SivoCarousel aria-label="Stalls" orientation={orientation} style={{ height: 200 }}>
          {["Harbour", "Market", "Station"].map((name) => (
            <SivoCarouselItem key={name}>{name}</SivoCarouselItem>
          ))}
        </SivoCarousel>
      </div>
    )
    const next = page.getByRole("button", { name: "Next" })
    // `expect.element` tries again until it holds, which gives the smooth scrolling time to
    // finish.
    await expect.element(page.getByText("1 of 3")).toBeVisible()
    await userEvent.click(next)
    await expect.element(page.getByText("2 of 3")).toBeVisible()
    await expect.element(page.getByText("Market")).toBeInViewport()
    // The click left the focus on the button inside the section, so the key bubbles up to the
    // carousel.
    await userEvent.keyboard(ahead)
    await expect.element(page.getByText("3 of 3")).toBeVisible()
    await expect.element(next).toHaveAttribute("aria-disabled", "true")
    await userEvent.click(page.getByRole("button", { name: "Previous" }))
    await expect.element(page.getByText("2 of 3")).toBeVisible()
  }
)

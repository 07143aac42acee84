/*
 * Clicks a real link in a browser under an opener that fails, and checks that the failure reaches
 * the callback of useScopedWebLinkClick as a usage record.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ScopedWebLinkOpenerContext, type ScopedWebLinkOpener } from "./ScopedWebLinkOpener.ts"
import { useScopedWebLinkClick } from "./useScopedWebLinkClick.ts"

it("tells what became of a link that was to open in the app's browser", async () => {
  const told: unknown[] = []
  const command = { moduleId: "browser", commandId: "open" }
  // Fails at once with a known errorType, which must come back as error_type.
  const open: ScopedWebLinkOpener = async () => ({ _tag: "Failed", errorType: "no_panel", command })
  function Link() {
    const openBeside = useScopedWebLinkClick((done) => told.push(done))
    const href = "https://known.test/"
    return (
      <a href={href} onClick={(event) => openBeside(event, href)}>
        Prices
      </a>
    )
  }
  await mount(
    <ScopedWebLinkOpenerContext value={open}>
      <Link />
    </ScopedWebLinkOpenerContext>
  )
  // linkClickTarget reads a click with Control as "other", not as "plain".
  await userEvent.click(page.getByRole("link"), { modifiers: ["Control"] })
  // Polls because the opener answers through a promise, after the click itself is done.
  await expect
    .poll(() => told)
    .toMatchObject([{ status: "error", target: "browser_panel", error_type: "no_panel" }])
})

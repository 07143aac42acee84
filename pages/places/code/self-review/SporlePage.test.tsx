/*
 * Mounts the example page in a browser and checks how runs are chosen and begun, and what a rating
 * leaves on screen. The example keeps its runs in memory, so each test begins from the runs it
 * passes in.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { aFinding, aRun } from "./examples/aFinding.ts"
import { ExampleSporle } from "./examples/ExampleSporle.tsx"

beforeEach(async () => {
  answerService({ "user.session": () => aSession() })
  await page.viewport(1000, 800)
})

it("shows the run that was chosen, and a new one once it has begun", async () => {
  // The newest comes first, so run 2 is the one shown before anything is chosen.
  const runs = [aRun(2, { headline: "Tests are slow" }), aRun(1, { headline: "Much is repeated" })]
  await mount(<ExampleSporle runs={runs} />)
  await expect.element(page.getByRole("heading", { name: "Tests are slow" })).toBeVisible()
  await page.getByRole("radio", { name: /May 1/ }).click()
  await expect.element(page.getByRole("heading", { name: "Much is repeated" })).toBeVisible()
  await page.getByRole("button", { name: "Look back now" }).click()
  await expect.element(page.getByText(/^Gathering/)).toBeVisible()
  // Beginning a run clears the earlier choice of May 1, so the new run at the head is checked
  // without a click.
  await expect.element(page.getByRole("radio", { name: /May 30/ })).toBeChecked()
})

// A saved rating presses the button and brings no message; a failed one leaves it unpressed and
// brings one.
it.each([
  { rating: "saved", isPressed: "true", failures: 0 },
  { rating: "failed", isPressed: "false", failures: 1 }
] as const)("tells whether a rating was $rating", async ({ rating, isPressed, failures }) => {
  await mount(<ExampleSporle runs={[aRun(1, { bottlenecks: [aFinding()] })]} rating={rating} />)
  // Without `exact`, the name would also match a longer label that contains it.
  const helpful = page.getByRole("button", { name: "Helpful", exact: true })
  await helpful.click()
  await expect.element(helpful).toHaveAttribute("aria-pressed", isPressed)
  await expect.element(page.getByText(/rating was not saved/)).toHaveLength(failures)
})

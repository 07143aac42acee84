import type { Page } from "playwright"
import { expect } from "vitest"

/** A question of the app in a window of its own, once it is there. */
export async function findDialog(page: Page): Promise<Page> {
  const find = (): Page | undefined =>
    page
      .context()
      .browser()!
      .contexts()
      .flatMap((context) => context.pages())
      .find((other) => other.url().startsWith("data:text/html"))
  await expect.poll(find, { timeout: 10_000 }).toBeDefined()
  return find()!
}

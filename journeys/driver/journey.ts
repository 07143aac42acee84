import { it } from "vitest"
import { OskaApp } from "./OskaApp.ts"

/** A test with an app of its own, which ends with it. */
export const journey = it.extend<{ app: OskaApp }>({
  // oxlint-disable-next-line no-empty-pattern -- vitest reads from it what the fixture needs
  app: async ({}, use) => {
    const app = await OskaApp.install()
    await use(app)
    await app.remove()
  }
})

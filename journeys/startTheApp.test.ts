import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("start the app and see its page", async ({ app }) => {
  await app.startSignedIn("--headless")
  await app.window.shows("Nora")
})

journey("start it with a link", async ({ app }) => {
  await app.startSignedIn("--headless", "wendle://code/project/session")
  await app.window.isAt("/code/project/session")
})

journey("start it again: the first window takes over the link, once", async ({ app }) => {
  await app.startSignedIn("--headless")
  const { exitCode, said } = await app.startAndEnd("--headless", "wendle://code/project/session")
  expect({ exitCode, said }).toEqual({ exitCode: 0, said: "" })
  await app.window.isAt("/code/project/session")
  expect(app.log().match(/Handling deep link/g)).toHaveLength(1)
})

journey("start it three times at once: one window opens, and no link is lost", async ({ app }) => {
  const link = ["--headless", "wendle://code/project/session"]
  await app.cloud()
  const ended = await app.startTogether(link, link, link)
  expect(ended).toEqual([
    { exitCode: 0, said: "" },
    { exitCode: 0, said: "" }
  ])
  await (await app.signInScreen()).signIn()
  await app.window.isAt("/code/project/session")
})

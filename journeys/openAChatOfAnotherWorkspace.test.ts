/*
 * Opens a chat's address while signed in and checks that the notice shown there leads to the chat
 * by one link.
 */
import { journey } from "./driver/journey.ts"

/** Begins in the second workspace of the studio. */
const path = "/work/9b2f6e10-0000-4000-8000-000000000038"

journey("open a chat of another workspace: the way there is one press", async ({ app }) => {
  await app.startSignedIn("--headless", `wendle:/${path}`)
  await app.window.shows("This chat is in another of your workspaces.")
  const page = await app.window.page()
  await page.getByRole("link", { name: "Go to Harbour site" }).click()
  await app.window.shows("Count says 318 wheels")
  await app.window.isAt(path)
})

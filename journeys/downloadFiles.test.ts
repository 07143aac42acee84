/*
 * Presses the download buttons of an answer's files in two rounds that share one folder. First the
 * service refuses one file for its size and breaks off others, and nothing may reach the disk.
 * Then the disturbance ends, and the same buttons must save whole files.
 */
import { readdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey(
  "download what an answer has made: whole, or not at all and with a reason",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const page = await app.window.page()
    const folder = join(app.environment["HOME"]!, "Downloads")
    await page.getByRole("textbox", { name: "Message" }).fill("Make the price list for June")
    await page.keyboard.press("Enter")
    const file = (name: string) => page.getByRole("button", { name: `Download ${name}` })

    await file("all-orders.zip").click()
    await page.getByText("It is larger than 2 GB").waitFor()
    // The service says yes, and the connection breaks in the middle of the file.
    await cloud.disturb({ path: "/api/artifacts/", isCut: true, wholeParts: 1 })
    await file("price-list.csv").click()
    await page.getByText("“price-list.csv” was not saved").waitFor()
    await file("letter-to-customers.md").click()
    await page.getByText("Check your connection and try again.").waitFor()
    await cloud.disturb({})
    // Even the folder must be absent: an empty one would give a list and not throw. This has to
    // stand before the loop, whose first download creates it.
    expect(() => readdirSync(folder)).toThrow("ENOENT")

    for (const name of ["price-list.csv", "price-list.csv", "letter-to-customers.md"]) {
      // Earlier notices may still stand there, so the text alone proves nothing: the second price
      // list must raise the count, say from 1 to 2.
      const count = await page.getByText("is in your downloads").count()
      await file(name).click()
      await expect.poll(() => page.getByText("is in your downloads").count()).toBe(count + 1)
    }
    expect(readdirSync(folder).toSorted()).toEqual([
      "letter-to-customers.md",
      "price-list (1).csv",
      "price-list.csv"
    ])
    expect(readFileSync(join(folder, "price-list.csv"), "utf8")).toContain("Fjellost,€24.00")
  }
)

import { createTRPCClient, httpLink } from "@trpc/client"
import { execFileSync } from "node:child_process"
import type { Locator, Page } from "playwright"
import { expect } from "vitest"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { fetchFromPage } from "./driver/fetchFromPage.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { pickFolder } from "./driver/pickFolder.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

/** With the sidebar, which a narrow window hides. */
async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  return page
}

/** The first person is connected with GitHub from the beginning. */
async function disconnectGitHub(page: Page): Promise<void> {
  const { integrations } = createTRPCClient<ServiceRouter>({
    links: [httpLink({ url: "/api/trpc", transformer, fetch: fetchFromPage(page) })]
  })
  const { id, name } = await integrations.connectorDetail.query({ connectorId: "github_app" })
  await integrations.disconnect.mutate({ integrationId: id, integrationName: name })
}

async function openDialog(page: Page): Promise<Locator> {
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("combobox", { name: "Project: " }).click()
  await page.getByRole("option", { name: "New project" }).click()
  return page.getByRole("dialog")
}

/** Presses a link of a page in the browser. Gives the one by which the next page leads into the app. */
async function answer(address: string, label: string): Promise<string> {
  const asked = await (await fetch(address)).text()
  const path = new RegExp(`href="([^"]*)">${label}<`).exec(asked)?.[1] ?? ""
  const answered = await (await fetch(new URL(path, address))).text()
  return /href="(wendle:[^"]*)"/.exec(answered)?.[1]?.replaceAll("&amp;", "&") ?? ""
}

journey(
  "make a project of a folder and two repositories, though the app dies while GitHub is connected",
  async ({ app }) => {
    const folder = makeRepository(app)
    const remote = "https://nora:secret@github.com/tidewater-dairy/web-shop.git"
    execFileSync("git", ["remote", "add", "origin", remote], { cwd: folder })
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    await disconnectGitHub(page)
    const dialog = await openDialog(page)
    await dialog.getByRole("button", { name: "A folder on this computer" }).click()
    await pickFolder(page, "notes")
    await dialog.getByText("tidewater-dairy/web-shop", { exact: true }).waitFor()
    await dialog.getByLabel("Name").fill("Stall")
    await dialog.getByLabel("Instructions").fill("Prices are in cents.")
    await dialog.getByRole("button", { name: "Add repositories" }).click()
    const connect = dialog.getByRole("button", { name: "Connect GitHub" })
    await connect.click()
    await expect.poll(() => opened().length).toBe(1)
    await app.startAndEnd("--headless", await answer(opened()[0]!, "Cancel"))
    await dialog.getByText("GitHub was not connected.").waitFor()
    await connect.click()
    await expect.poll(() => opened().length).toBe(2)
    await app.kill("main process")

    const wayBack = await answer(opened()[1]!, "Yes, those of my account")
    await app.startSignedIn("--headless", wayBack)
    const later = await openPage(app)
    const again = later.getByRole("dialog")
    const search = again.getByRole("searchbox", { name: "Search repositories" })
    for (const name of ["market-till", "price-signs"]) {
      await search.fill(name)
      await again.getByRole("option", { name: `tidewater-dairy/${name}` }).click()
    }
    await again.getByRole("button", { name: "Use 2 repositories" }).click()
    await expect.poll(() => again.getByLabel("Name").inputValue()).toBe("Stall")
    await again.getByRole("button", { name: "Create project" }).click()
    await later.getByRole("combobox", { name: "Project: Stall" }).waitFor()

    const { items } = await codeClient(later).projects.list.query({})
    expect(items.find(({ name }) => name === "Stall")).toMatchObject({
      kind: "local",
      rootPaths: [folder],
      cloudProject: {
        instructions: "Prices are in cents.",
        repositories: [{ repoName: "market-till" }, { repoName: "price-signs" }]
      }
    })
    expect(await later.content()).not.toContain("secret")
    expect(app.log()).not.toContain("secret")
  },
  240_000
)

journey(
  "go on with a project's changes, though the app dies while GitHub is connected",
  async ({ app }) => {
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    await disconnectGitHub(page)
    await page.getByRole("tab", { name: "Code" }).click()
    const sidebar = page.getByRole("navigation", { name: "Sessions" })
    await sidebar.getByRole("link", { name: "Web shop" }).click()
    await page.getByRole("button", { name: "Edit", exact: true }).click()
    const dialog = page.getByRole("dialog")
    await dialog.getByLabel("Name").fill("Shop")
    await dialog.getByRole("button", { name: "Add repositories" }).click()
    await dialog.getByRole("button", { name: "Connect GitHub" }).click()
    await expect.poll(() => opened().length).toBe(1)
    await app.kill("main process")

    const wayBack = await answer(opened()[0]!, "Yes, those of my account")
    await app.startSignedIn("--headless", wayBack)
    const later = await openPage(app)
    const again = later.getByRole("dialog")
    await again.getByRole("option", { name: "tidewater-dairy/market-till" }).click()
    await again.getByRole("button", { name: "Use 2 repositories" }).click()
    await expect.poll(() => again.getByLabel("Name").inputValue()).toBe("Shop")
    await again.getByRole("button", { name: "Save" }).click()
    await later.getByRole("heading", { name: "Shop", exact: true }).waitFor()
    await later.reload()
    await later.getByRole("heading", { name: "Shop", exact: true }).waitFor()
    expect(await again.count()).toBe(0)
  },
  240_000
)

journey(
  "find repositories though a connection has expired and an organization wants a sign-in",
  async ({ app }) => {
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    const dialog = await openDialog(page)
    const press = (name: string) => dialog.getByRole("button", { name }).click()
    await press("Repositories")

    await press("GitLab")
    await press("Connect GitLab again")
    await expect.poll(() => opened().length).toBe(1)
    await app.startAndEnd("--headless", await answer(opened()[0]!, "Yes, those of my account"))
    await dialog.getByRole("option", { name: "tidewater/lab/ph-probe" }).click()

    await press("Back")
    await press("GitHub")
    await dialog.getByRole("radio", { name: "halden-foods" }).click()
    await press("Continue")
    await press("Sign in")
    await expect.poll(() => opened().length).toBe(2)
    await app.startAndEnd("--headless", await answer(opened()[1]!, "Nora Lindqvist"))
    await dialog.getByRole("option", { name: "halden-foods/price-lists" }).click()

    await press("Back")
    await dialog.getByRole("radio", { name: "noralindqvist" }).click()
    await press("Continue")
    await dialog.getByRole("option", { name: "noralindqvist/moved-away" }).click()
    await page.getByText(/^noralindqvist\/moved-away has an address at another provider/).waitFor()
    await press("Use 2 repositories")
    await press("Create project")
    await page.getByRole("combobox", { name: "Project: ph-probe" }).waitFor()
  },
  180_000
)

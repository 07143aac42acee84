/*
 * Takes a section whose query fails through its three ways back: the retry button, hiding and
 * showing it, and a new mount once the service answers. The count in `service.asked` proves that
 * each of them sends a request, where a stored failure shown again would look just the same on the
 * screen. Both mounts share one client, so the last one also starts from a query that has failed.
 */
import { QueryClient, QueryClientProvider, useSuspenseQuery } from "@tanstack/react-query"
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SectionContent } from "./SectionContent.tsx"

/** Away until somebody brings it back. */
const service = {
  isThere: false,
  asked: 0,
  async read(): Promise<string> {
    service.asked += 1
    if (!service.isThere) throw new Error("503")
    return "Fast answers"
  }
}

function Settings() {
  // Without `retry: false` the client would repeat a failed read by itself, and the counts below
  // would not match the attempts.
  const options = { queryKey: ["settings"], retry: false, queryFn: () => service.read() }
  return <p>{useSuspenseQuery(options).data}</p>
}

function Dialog() {
  const [isShown, setIsShown] = useState(true)
  return (
    <>
      <button type="button" onClick={() => setIsShown(!isShown)}>
        Go
      </button>
      <SectionContent isShown={isShown}>
        <Settings />
      </SectionContent>
    </>
  )
}

const failure = page.getByText("These settings couldn’t be loaded.")

it("asks again for what has failed when it is told to, or opened again", async () => {
  const client = new QueryClient()
  const open = () =>
    mount(
      <QueryClientProvider client={client}>
        <Dialog />
      </QueryClientProvider>
    )
  const close = await open()
  await expect.element(failure).toBeVisible()
  await page.getByRole("button", { name: "Try again" }).click()
  await expect.poll(() => service.asked).toBe(2)
  await expect.element(failure).toBeVisible()
  // To another section, and back.
  await page.getByRole("button", { name: "Go" }).click()
  await page.getByRole("button", { name: "Go" }).click()
  // The first click only hides the section. The second shows it again and so asks, which takes the
  // count from 2 to 3.
  await expect.poll(() => service.asked).toBe(3)
  await expect.element(failure).toBeVisible()
  close()
  service.isThere = true
  await open()
  await expect.element(page.getByText("Fast answers")).toBeVisible()
  expect(service.asked).toBe(4)
})

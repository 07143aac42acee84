/*
 * Checks how links to code hosts read in a message, with a stubbed status procedure in place of
 * the service.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { CodeProceduresContext } from "../../../service/code-procedures/index.ts"
import { anAnswer, aText, MessageView } from "../examples/aMessageView.tsx"

/**
 * Both providers have an approved host, but only one is connected, so the host alone cannot
 * explain a short name.
 */
const statuses = {
  github: { status: "connected", approvedHost: "git.test" },
  gitlab: { status: "expired", approvedHost: "lab.test" }
}

it("names pull requests of providers that the user is connected with", async () => {
  const procedures = {
    gitProvider: {
      connectionStatus: {
        queryOptions: ({ provider }: { readonly provider: keyof typeof statuses }) => ({
          queryKey: ["git", provider],
          queryFn: async () => statuses[provider]
        })
      }
    }
  }
  const expired = "https://lab.test/dairy/shop/-/issues/4"
  const links = [
    "https://git.test/dairy/shop/pull/12",
    "[the plan](https://git.test/dairy/shop/issues/3)",
    expired
  ]
  await mount(
    <CodeProceduresContext value={procedures as never}>
      <MessageView message={anAnswer([aText(links.join("\n\n"))])} />
    </CodeProceduresContext>
  )
  // The bare pull request address becomes owner, repository and number. A link with words of its
  // own keeps them, and the address at the expired provider stays as written.
  await expect.element(page.getByRole("link", { name: "dairy/shop#12" })).toBeVisible()
  await expect.element(page.getByRole("link", { name: "the plan" })).toBeVisible()
  await expect.element(page.getByRole("link", { name: expired })).toBeVisible()
})

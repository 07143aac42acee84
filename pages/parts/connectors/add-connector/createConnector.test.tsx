import { QueryClientProvider } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoDialog, SivoDialogContent } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { queryClient } from "../../../service/query/index.ts"
import { aConnector } from "../examples/aConnector.ts"
import { CreateConnectionDialogCustom } from "./CreateConnectionDialogCustom.tsx"

it("names a server of this machine, asks for another name than known ones, and says what a server is", async () => {
  const asked = answerService({
    "integrations.connectorIntegrationsWithCredentialStatus": () => [
      aConnector({ name: "harbour", title: "localhost:3000" })
    ],
    "integrations.verify": () => ({ authMethod: "INVALID", trouble: "old_transport" })
  })
  await mount(
    <QueryClientProvider client={queryClient}>
      <SivoDialog open>
        <SivoDialogContent>
          <CreateConnectionDialogCustom onAdded={() => {}} onClose={() => {}} />
        </SivoDialogContent>
      </SivoDialog>
    </QueryClientProvider>
  )
  const name = page.getByRole("textbox", { name: "Name" })
  await userEvent.fill(page.getByRole("textbox", { name: "Address" }), "http://localhost:3000/mcp")
  await expect.element(name).toHaveValue("localhost:3000")
  const add = page.getByRole("button", { name: "Add" })
  await add.click()
  await expect.element(page.getByText(/^You have a connector of this name/)).toBeVisible()
  await userEvent.fill(name, "Harbour")
  await add.click()
  await expect.element(page.getByText(/^This server speaks only an older form/)).toBeVisible()
  expect(asked.filter((call) => call.startsWith("integrations.createConnector"))).toEqual([])
})

/*
 * Opens the account menu inside the example shell, with every service answer made up, and checks
 * which links it offers. Of the switches that the answers name, the one for connectors alone is
 * off, so a missing link can be put down to that setting.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleShell } from "../../sidebar/examples/ExampleSidebar.tsx"
import { AppAccountMenu } from "./AppAccountMenu.tsx"

it("leads to no connectors where the organization has switched them off", async () => {
  const on = { value: true }
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => false,
    "settings.get": () => ({
      chatTabEnabled: on,
      codeTabEnabled: on,
      workTabEnabled: on,
      knowledgeBaseEnabled: on,
      oskaWorkPluginsEnabled: on,
      documentLibraryEnabled: on,
      chatConnectorMcpEnabled: { value: false },
      appName: { value: null },
      customLogo: { value: null }
    })
  })
  await page.viewport(1200, 800)
  await mount(
    <ExampleShell>
      <AppAccountMenu />
    </ExampleShell>
  )
  await page.getByRole("button", { name: "Account of Nora Lindqvist" }).click()
  // Waiting for this link first shows that the menu is open and its links are drawn. Without it
  // the next check would also pass on a menu that had not opened yet.
  await expect.element(page.getByRole("link", { name: "Libraries" })).toBeInTheDocument()
  await expect.element(page.getByRole("link", { name: "Connectors" })).not.toBeInTheDocument()
})

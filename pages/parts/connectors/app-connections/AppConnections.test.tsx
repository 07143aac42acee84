import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aConnector, ready } from "../examples/aConnector.ts"
import { toChatIntegrationInfo } from "../model/chatIntegrationInfo.ts"
import { AppConnectionsProvider, useAppConnections } from "./AppConnections.tsx"

function Apps({ servers }: { readonly servers: readonly string[] }) {
  const connectionOf = useAppConnections()
  return servers.map((server) => (
    <p key={server}>{Object.values(connectionOf(server, "App")).map(String).join(" ")}</p>
  ))
}

const connectors = [
  aConnector({ name: "mail_2", template_ref: "mail" }),
  aConnector({ name: "mail_3", template_ref: "mail", title: "Post" }, ready),
  aConnector({ name: "notes", icon_url: "https://example.org/n.png" })
].map((connector) => toChatIntegrationInfo(connector, "en"))

const connectUrlOf = (name: string) => `/connections/${name}`

const textOfApps = () =>
  page
    .getByRole("paragraph")
    .elements()
    .map(({ textContent }) => textContent)

it("finds how an app is connected, and reads the connectors for those who ask", async () => {
  const join = vi.fn()
  await mount(
    <AppConnectionsProvider connectors={connectors} connectUrlOf={connectUrlOf} join={join}>
      <Apps servers={["mail", "notes", "calendar", "browser"]} />
    </AppConnectionsProvider>
  )
  expect(textOfApps()).toEqual([
    "ready Post null /connections/mail_3",
    "configuration-needed Notes https://example.org/n.png /connections/notes",
    "missing App null /connections/calendar",
    "built_in App null"
  ])
  expect(join).toHaveBeenCalledOnce()
})

it("knows of no connection without anybody who tells", async () => {
  await mount(<Apps servers={["mail"]} />)
  expect(textOfApps()).toEqual(["unknown App null"])
})

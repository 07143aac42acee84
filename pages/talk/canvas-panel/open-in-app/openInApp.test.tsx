/*
 * Drives an example chat in a browser against faked service answers and presses the same opening
 * through three outcomes: too large, refused and taken. `maxLength` and `answer` are changed
 * between presses, and `taken` collects what reaches the upload tool.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleChat } from "../examples/ExampleChat.tsx"

const stock = aCanvas({
  type: "spreadsheet",
  title: "Stock",
  folder: {
    kind: "spreadsheet",
    entryPoint: "stock.xlsx",
    files: { "stock.xlsx": { content: btoa("cheese"), encoding: "base64" } }
  }
})

const press = (name: string) => userEvent.click(page.getByRole("button", { name }))

it("opens a workbook in an app by way of a storage service, or says why not", async () => {
  const taken: unknown[] = []
  // The file's content, `btoa("cheese")`, has 8 characters: over this limit of 4, and well under
  // the 1000 set later.
  let maxLength = 4
  let answer: object = { isError: true, content: [{ type: "text", text: "No room" }] }
  // A function, so that each listing of the tools reads `maxLength` as it is at that moment.
  const tool = () => ({
    name: "upload_file",
    inputSchema: { properties: { base64_content: { maxLength } } }
  })
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "canva.all": () => ({ items: [stock] }),
    "integrations.connectorIntegrationsWithCredentialStatus": () => [
      aConnector({ name: "google_drive" }, ready)
    ],
    "integrations.listTools": () => ({ tools: [tool()] }),
    "integrations.callTool": (call: { readonly arguments: unknown }) => {
      taken.push(call.arguments)
      return answer
    }
  })
  await mount(<ExampleChat chatId={stock.chatId} opened={stock} />)
  await press("Open in Google Sheets")
  await expect.element(page.getByText(/^The file is too large/)).toBeVisible()
  // The length is checked before the tool is called, so a file that is too large is never sent.
  expect(taken).toEqual([])
  await userEvent.click(page.getByRole("alert").getByRole("button", { name: "Close" }))

  maxLength = 1000
  await press("Open in Google Sheets")
  await expect.element(page.getByText("The storage service has not taken the file.")).toBeVisible()
  // The address comes as JSON inside a text part, and its `url` is read from there.
  answer = { content: [{ type: "text", text: '{"url":"https://sheets.example/stock"}' }] }
  await press("Try again")
  await expect.element(page.getByText("https://sheets.example/stock")).toBeVisible()
  // The name is built from the title "Stock" and the export type's extension, not from the entry
  // point "stock.xlsx".
  const file = { name: "Stock.xlsx", base64_content: btoa("cheese") }
  // Two calls: the refused one and the one after "Try again", both with the same file.
  expect(taken).toEqual([expect.objectContaining(file), expect.objectContaining(file)])
})

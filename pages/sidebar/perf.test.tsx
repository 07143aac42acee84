import { it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../design-system/gallery/mount.tsx"
import { answerChatService, chatsCalled } from "./examples/aChatService.ts"
import { ExampleSidebar } from "./examples/ExampleSidebar.tsx"
it("dbg", async () => {
  await page.viewport(1200, 800)
  const asked = answerChatService(chatsCalled(["Milk", "Rind", "Bank", "Keys"]), ["chat-0", "chat-3"])
  await mount(<ExampleSidebar />)
  const log: string[] = []
  const say = (n: string) => log.push(`${n}: ${document.activeElement?.tagName} ${document.activeElement?.textContent?.slice(0, 60)}`)
  await new Promise((r) => setTimeout(r, 1500))
  await userEvent.keyboard("{Tab}{Tab}{ArrowDown}"); say("row")
  await userEvent.keyboard("{Tab}"); say("tab")
  await userEvent.keyboard("{Enter}"); await new Promise((r) => setTimeout(r, 300)); say("menu")
  await userEvent.keyboard("{ArrowDown}"); say("down")
  await userEvent.keyboard("{Enter}"); say("enter")
  await new Promise((r) => setTimeout(r, 500)); say("later")
  log.push(document.querySelector("nav")!.innerText, asked.slice(-4).join("\n"))
  console.log(log.join("\n"))
}, 60_000)

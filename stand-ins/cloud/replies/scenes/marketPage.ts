import type { Scene } from "./Scene.ts"

/** Wants to show a website in the app's own browser. */
export const marketPage: Scene = {
  name: "market page",
  asksFor: /page of the market/i,
  title: "The market's page",
  answer(answer) {
    answer.say("The market has its stalls on a page of its own.").ask([
      {
        name: "open_tab",
        working: "Open the market's page",
        integration: {
          id: "desktop_app",
          name: "desktop_app",
          displayName: "Oska on this computer"
        },
        input: { kind: "browser", input: { url: "https://www.orchard-market.example/stalls" } },
        reason: "The website learns that somebody has opened it."
      }
    ])
  },
  goOn(answer, [given]) {
    if (given?.callback.callbackName !== "ask_user_confirmation") return
    const { taskCallId } = given.callback.input
    const { confirmation } = given.value as { readonly confirmation: string }
    if (confirmation === "allow") answer.carryOut(taskCallId, "Opened the market's page", 300)
    else answer.leaveOut(taskCallId, "Left the market's page closed")
    answer.say("Look for stall 12.")
  }
}

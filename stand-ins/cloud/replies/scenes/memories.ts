import type { Scene } from "./Scene.ts"

const request = /^(?:please )?remember that\s+(.+)/is

/** Keeps what people ask it to, and tells what it knows of them. */
export const memories: Scene = {
  name: "memories",
  asksFor: /^(?:please )?remember that\s+.|what do you (?:know|remember) (?:about|of) me/i,
  title: "What I know about you",
  remembers: (question) => request.exec(question)?.[1]?.trim(),
  answer(answer, { text, memories: known }) {
    if (!known) {
      answer.say("I keep and know nothing of you here: memories are off, or the chat is temporary.")
    } else if (request.test(text)) {
      answer.say(
        "I'll remember that. You find it with your memories, in the settings under “Chat”."
      )
    } else if (known.length === 0) {
      answer.say("Nothing yet. Tell me “Remember that …”, and I will.")
    } else {
      answer.say(`This is what I remember:\n\n${known.map((memory) => `- ${memory}`).join("\n")}`)
    }
  }
}

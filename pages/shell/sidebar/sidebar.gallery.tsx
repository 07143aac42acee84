import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { answerChatService, chatsCalled } from "./examples/aChatService.ts"
import { ExampleSidebar, place } from "./examples/ExampleSidebar.tsx"

const titles = [
  "Power failure in the cold room",
  "Names for the washed-rind cheese, with a glass",
  "أسئلة لمورّد الحليب",
  "Donaudampfschifffahrtsgesellschaftskapitänsmütze",
  "Interview questions",
  "Spring catalogue copy",
  "Letters to the council"
]

/** One open, one unread, long words and another script. */
function Chats() {
  useState(() => {
    place.setState({ pathname: "/work/chat-0", queryString: "" })
    const projects = ["The new shop", "Donaudampfschifffahrtsgesellschaft"]
    return answerChatService(chatsCalled(titles), ["chat-5", "chat-6"], ["chat-1"], projects)
  })
  return <ExampleSidebar />
}

export default {
  title: "Chats in the sidebar",
  examples: { Chats: { Example: Chats, frameHeight: 520 } }
} satisfies GallerySection

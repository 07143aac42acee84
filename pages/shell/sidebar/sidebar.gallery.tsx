import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { answerChatService, chatsCalled } from "./examples/aChatService.ts"
import { aCodeProject, ExampleSessions, sessionsCalled } from "./examples/aSessionService.ts"
import { answerForCodeSidebar, ExampleCodeSidebar } from "./examples/ExampleCodeSidebar.tsx"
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

const minutesAgo = (minutes: number): string =>
  new Date(Date.now() - minutes * 60_000).toISOString()

/** Sessions in all states, and some that others have started. */
function Sessions() {
  const [sessions] = useState(() => {
    answerForCodeSidebar()
    place.setState({ pathname: "/code/creamery-shop/Show the order cut-off", queryString: "" })
    const shop = "creamery-shop"
    return new ExampleSessions(
      [aCodeProject(shop), aCodeProject("Donaudampfschifffahrtsgesellschaft"), aCodeProject("new")],
      [
        ...sessionsCalled(shop, ["Show the order cut-off"], { bumpedAt: minutesAgo(1) }),
        ...sessionsCalled(shop, ["Smaller product pictures"], {
          status: "active",
          bumpedAt: minutesAgo(4)
        }),
        ...sessionsCalled(shop, ["Basket forgets the gift note"], { isUnseen: true }),
        ...sessionsCalled(shop, ["German postcode check", "أسئلة لمورّد الحليب"]),
        ...sessionsCalled(shop, ["Postcodes of Austria", titles[3]!], {
          startedBySessionId: "German postcode check"
        }),
        ...sessionsCalled("Donaudampfschifffahrtsgesellschaft", ["Change the staging database"], {
          waitKind: "approval"
        }),
        ...sessionsCalled("Donaudampfschifffahrtsgesellschaft", ["Slow query on Mondays"], {
          status: "failed"
        }),
        ...sessionsCalled("Donaudampfschifffahrtsgesellschaft", ["Of somebody else"], {
          readOnlyReason: "other_owner"
        }),
        ...sessionsCalled("new", ["Release notes"], { pinnedAt: minutesAgo(60) })
      ]
    )
  })
  return <ExampleCodeSidebar service={sessions.service} />
}

export default {
  title: "Chats and sessions in the sidebar",
  examples: {
    Chats: { Example: Chats, frameHeight: 520 },
    Sessions: { Example: Sessions, frameHeight: 560 }
  }
} satisfies GallerySection

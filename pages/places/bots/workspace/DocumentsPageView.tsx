import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { ChiefPlace } from "./ChiefPlace.tsx"

/** The documents of all bots. */
export const DocumentsPageView = () => (
  <ChiefPlace place="documents">
    <PageDocumentsView />
  </ChiefPlace>
)

function PageDocumentsView() {
  const { botId, state, openPanel } = useBotPageHost()
  return (
    <BotDocumentsView
      botId={botId}
      change={state.documentsChange ?? null}
      openPath={null}
      onBack={null}
      onOpenDocument={(path) => openPanel({ kind: "document", path })}
    />
  )
}

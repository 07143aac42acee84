/*
 * Lets a user connect the app that a bot asks for, or points to where it may be found. A null
 * server leads straight to FindCard; otherwise ConnectorRequests supplies the state for
 * RequestCard, which changes over to FindCard when a connector is unavailable. Both cards take
 * their explanation from reasonOf and treat a skip as a dismissal through press.
 */
import { useState } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import {
  ConnectorRequests,
  getConnectUrl,
  useAppConnections,
  type ConnectorRequestChoices,
  type ConnectorRequestsState
} from "../../../parts/connectors/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { EnableConnectorCard } from "../../../talk/asking/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { plain } from "../words/browserSteps.ts"
import { connectLinkOf } from "../words/connectLink.ts"
import { kindLabel } from "../words/kindLabel.ts"
import { useAskTexts, type AskTexts } from "../words/useAskTexts.ts"
import type { CardProps } from "./AskCard.tsx"
import { KeyCard } from "./KeyCard.tsx"

/**
 * Shared by all cards as their starting value, so it must not be changed in place; updates spread
 * it into a new object.
 */
const nothing: ConnectorRequestChoices = { skippedIds: [], startedIds: [], succeededIds: [] }

/** A bot needs an app. The user connects it here: whoever lists the asks sees that, and answers. */
export function ConnectCard(card: CardProps<"connect">) {
  const { server } = card.ask.item.app
  // Stands before the return for a null server, since hooks must run in the same order on each
  // render. Changes are merged: the fields that change(latest) returns replace those of the same
  // name, the others stay.
  const [choices, setChoices] = useState(nothing)
  if (server === null) return <FindCard {...card} />
  return (
    <ChatInputProvider>
      <ConnectorRequests
        requestedConnectorIds={[server]}
        mode="connect"
        choices={choices}
        onChoose={(change) => setChoices((latest) => ({ ...latest, ...change(latest) }))}
      >
        {(state) => <RequestCard {...card} state={state} />}
      </ConnectorRequests>
    </ChatInputProvider>
  )
}

function RequestCard({
  state,
  ...card
}: CardProps<"connect"> & { readonly state: ConnectorRequestsState }) {
  const t = useAskTexts()
  const { ask, press } = card
  const { item, botName, onDismiss } = ask
  // Given to a connector that has no name of its own, so that the card can still call the app
  // something.
  const name = plain(item.app.name)
  // An empty list doesn't count as unavailable, as some() is then false. The card therefore stays
  // and can report a failed load, with a way to try again.
  if (state.connectors.some(({ status }) => status === "unavailable")) return <FindCard {...card} />
  return (
    // In an answer of a chat the card hangs over the text edge.
    <div className="mb-2 px-hang">
      <EnableConnectorCard
        connectors={state.connectors.map((connector) =>
          connector.name === undefined ? Object.assign({}, connector, { name }) : connector
        )}
        mode="connect"
        reason={reasonOf(item, botName, t)}
        trouble={state.hasFailedToLoad ? "connectors_not_loaded" : null}
        onConnect={state.connect}
        onSkip={() => press(onDismiss, "main")}
        onTryAgain={state.loadAgain}
      />
    </div>
  )
}

/** Nobody here has the app yet, or the bot knows only what it should do. */
function FindCard({ ask, press, stateOf }: CardProps<"connect">) {
  const t = useAskTexts()
  const { item, botName, onDismiss } = ask
  // The server is blanked even where the ask names one, so the link is looked up as for an app
  // without a server. The title and reasonOf still read the item itself and keep the two cases
  // apart.
  const app = { ...item.app, server: null }
  const link = connectLinkOf({ app }, useAppConnections()("", app.name), getConnectUrl, t)
  return (
    <KeyCard
      title={<bdi>{item.app.server === null ? t("connect.find_title") : kindLabel(item, t)}</bdi>}
    >
      <p className="wrap-anywhere">{reasonOf(item, botName, t)}</p>
      <div className="mt-0.5 flex flex-wrap gap-2">
        {link && (
          <AppButtonLink href={link.href} aria-label={link.label}>
            {link.text}
          </AppButtonLink>
        )}
        <SivoButton variant="ghost" {...stateOf("skip")} onClick={() => press(onDismiss, "skip")}>
          {t("connect.skip")}
        </SivoButton>
      </div>
    </KeyCard>
  )
}

function reasonOf({ app, reason }: InboxItemOf<"connect">, botName: string, t: AskTexts): string {
  const names = { bot: plain(botName), app: plain(app.name) }
  const needs = t(app.server === null ? "connect.find_explain" : "connect.explain", names)
  // The reason comes with the ask, so its hidden characters are made visible before it joins the
  // sentence. Without a reason the first sentence stands alone.
  return reason ? `${needs} ${t("card.why", { reason: showHiddenCharacters(reason) })}` : needs
}

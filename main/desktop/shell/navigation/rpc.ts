/*
 * Connects the navigation requests of the page to the services that answer them. Building the
 * layer fetches Navigation, LinkOpener, ExternalAppLaunch and LinkOpenFeedback, and the handlers
 * hand each request on with its fields unpacked. Some handlers answer once, while page commands,
 * launch prompts and links that did not open are subscriptions.
 */
import { Effect } from "effect"
import { NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import { Subscription } from "../../../base/rpc/index.ts"
import { ExternalAppLaunch } from "../links/ExternalAppLaunch.ts"
import { LinkOpener } from "../links/LinkOpener.ts"
import { LinkOpenFeedback } from "../links/LinkOpenFeedback.ts"
import { Navigation } from "./Navigation.ts"

export const navigationRpcs = NavigationRpcs.toLayer(
  Effect.gen(function* () {
    // The services are fetched once, while the layer is built, so the handlers share them across
    // requests instead of looking them up anew.
    const { enterOrganization, pageCommands } = yield* Navigation
    const links = yield* LinkOpener
    const launch = yield* ExternalAppLaunch
    const { toTell } = yield* LinkOpenFeedback
    return NavigationRpcs.of({
      "landing.enterOrganization": ({ organizationId }) =>
        Effect.sync(() => enterOrganization(organizationId)),
      "navigation.pageCommands": () => Subscription.events(pageCommands),
      "navigation.openLink": ({ href, source }) => links.openLink(href, source),
      "navigation.openWebLinkInApp": ({ href, source }) => links.openWebLinkInApp(href, source),
      "navigation.inspectFileLink": ({ href }) => links.inspectFileLink(href),
      "navigation.installedEditors": () => links.installedEditors,
      "navigation.webLinkApps": () => links.webLinkApps,
      "navigation.externalAppLaunchPrompt": () => Subscription.fromValues(launch.prompts),
      "navigation.answerExternalAppLaunchPrompt": ({ requestId, isAllowed }) =>
        launch.answer(requestId, isAllowed),
      "navigation.linkNotOpened": () => Subscription.events(toTell)
    })
  })
)

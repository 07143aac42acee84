import type { EventHandlers } from "#shared/service/event.ts"

/** Tests ask the service what arrived. Nothing else wants to know. */
export const event = (note: (arrived: string) => void): EventHandlers => ({
  trackExternalLinkClicked: () => {},
  sendEventToDatalake: ({ name, properties }) => note(`EVENT ${name} ${JSON.stringify(properties)}`)
})

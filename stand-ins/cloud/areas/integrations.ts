import type { IntegrationsHandlers } from "#shared/service/integrations.ts"

export const integrations: IntegrationsHandlers = {
  connectorIntegrations: () => [
    {
      id: "c0ec7ed0-0000-4000-8000-000000000001",
      dbName: "harbour_mail",
      displayName: "Harbour Mail",
      iconUrl: null
    }
  ]
}

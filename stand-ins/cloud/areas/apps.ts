import type { AppsHandlers } from "#shared/service/apps.ts"

export const apps: AppsHandlers = {
  catalog: () => [
    { id: "tide-table", title: "Tide table" },
    { id: "price-board", title: "Price board" }
  ]
}

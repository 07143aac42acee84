/*
 * Describes one large organization as constant data. Its workspaces are made from the list of
 * departments, and its logo is drawn as SVG and encoded in base64, once for light and once for
 * dark.
 */
import type { CloudOrganization } from "./organizations.ts"

/**
 * The order counts: Everybody gets the id that ends in 01 and is the default, Accounting gets 02.
 * A name put in between would shift the ids after it, and what is kept under them would turn up in
 * another department.
 */
const departments = [
  "Everybody",
  "Accounting",
  "Apprentices",
  "Board",
  "Boiler house",
  "Building permits",
  "Canteen",
  "Customer care",
  "Data protection",
  "Design office",
  "District heating",
  "Drivers",
  "Energy trade",
  "Field service north",
  "Field service south",
  "Gas network",
  "Grid planning",
  "Health and safety",
  "Hydro power",
  "Innovation",
  "IT operations",
  "IT projects",
  "Laboratory",
  "Legal",
  "Marketing",
  "Meter readings",
  "Night shift",
  "Personnel",
  "Press",
  "Purchasing",
  "Solar parks",
  "Stores",
  "Translation",
  "Water works",
  "Works council"
]

/**
 * btoa throws on characters beyond Latin-1, so the drawing has to do without them.
 */
const sign = (colour: string): string =>
  btoa(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><path fill="${colour}" d="M8 8h8v12h16V8h8v32h-8V28H16v12H8z"/></svg>`
  )

/** A large company with its own name for the app, its own sign and its own address. */
export const halden: CloudOrganization = {
  id: "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a02",
  name: "Halden Stadtwerke",
  customerId: "cus_halden",
  customDomain: "halden.oska-cloud.localhost",
  featureFlags: { connections_unified_page: true, plugin_sharing: true },
  settings: {
    appName: { value: { en: "Halden Assist", de: "Halden Assistent" }, level: "organization" },
    customLogo: { value: { light: sign("#0b4f6c"), dark: sign("#8fd3f0") }, level: "organization" },
    externalMonitoringEnabled: { value: false, level: "organization" }
  },
  workspaces: departments.map((name, index) => ({
    id: `6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b2c${String(index + 1).padStart(2, "0")}`,
    name,
    icon: null,
    isDefault: index === 0
  }))
}

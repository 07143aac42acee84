/*
 * Answers the standard D-Bus calls for reading properties from plain tables, with each value
 * wrapped in a variant of its own signature. Null means that there is no such interface, property
 * or call.
 */
import type { Bus, BusAnswer, BusCall } from "../system/bus/Bus.ts"
import type { Typed } from "./layOutMenu.ts"

/** Answers questions for the properties of an object, by interface and name. */
export function readProperties(
  bus: Bus,
  interfaces: Readonly<Record<string, Readonly<Record<string, Typed>>>>,
  { member, body }: Pick<BusCall, "member" | "body">
): BusAnswer | null {
  const [interfaceName, name] = body as readonly string[]
  const properties = interfaces[interfaceName ?? ""]
  if (!properties) return null
  if (member === "GetAll") {
    const entries = Object.entries(properties).map(([key, it]) => [key, bus.variant(...it)])
    return ["a{sv}", [Object.fromEntries(entries)]]
  }
  // Any member but `Get` finds nothing here, `Set` included, so properties can only be read.
  const property = member === "Get" ? properties[name ?? ""] : undefined
  return property ? ["v", [bus.variant(...property)]] : null
}

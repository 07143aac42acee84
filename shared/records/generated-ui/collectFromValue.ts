import { isRecord } from "../../helpers/values/isRecord.ts"

/** The texts that a prop has on all elements of one type, in the order in which they are written. */
export function collectFromValue(value: unknown, typeName: string, prop: string): string[] {
  const found: string[] = []
  const open = [value]
  while (open.length > 0) {
    const next = open.pop()
    let inside: readonly unknown[] = []
    if (Array.isArray(next)) inside = next
    else if (isRecord(next) && typeof next["typeName"] === "string" && isRecord(next["props"])) {
      const { props } = next
      const own = Object.hasOwn(props, prop) ? props[prop] : undefined
      if (next["typeName"] === typeName && typeof own === "string") found.push(own)
      inside = Object.values(props)
    }
    for (let index = inside.length - 1; index >= 0; index--) open.push(inside[index])
  }
  return found
}

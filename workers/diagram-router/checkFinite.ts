import type { RouteRequest } from "./RouteRequest.ts"

/** The request can't be answered, but the router is well. */
export class RouteRefusal extends Error {
  constructor(reason: string) {
    super(`d2route: ${reason}`)
  }
}

/** A length that is no number would end the router, and every other line with it. */
export function checkFinite({ nodes, edges, reroute }: RouteRequest): void {
  for (const { key, ...place } of nodes) checkFields(`node ${JSON.stringify(key)}`, place)
  for (const { n, route, label } of edges) {
    check("edge n", n)
    route.forEach(([x, y], place) => checkFields(`edge ${n} route point ${place}`, { x, y }))
    if (label) checkFields(`edge ${n} label`, label)
  }
  reroute.forEach((number, place) => check(`reroute ${place}`, number))
}

function checkFields(owner: string, fields: Readonly<Record<string, number>>): void {
  for (const [name, value] of Object.entries(fields)) check(`${owner} ${name}`, value)
}

function check(what: string, value: number): void {
  if (!Number.isFinite(value)) throw new RouteRefusal(`${what} is ${value}, not a finite number`)
}

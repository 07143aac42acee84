/*
 * Walks three trees in step, the contract, the cloud client and the implementation, and turns each
 * route of the contract into a procedure under the same name. The contract and the implementation
 * are given first and the cloud client later; the walk starts only with the latter, so a route
 * without an implementation shows at that point. The contract alone decides what is visited:
 * further names in the other two trees are ignored.
 */
import type { AnyProcedure } from "@trpc/server"
import type { ServiceRoute } from "#shared/service/route.ts"
import { codeRouter } from "./codeProcedure.ts"
import {
  implementCodeMutation,
  implementCodeQuery,
  implementCodeSubscription,
  type CallResolver,
  type CloudProcedure,
  type StreamResolver
} from "./implementRoute.ts"

/** What answers a route, or each route of a tree. */
export type CodeImplementation<Node> =
  Node extends ServiceRoute<infer Kind>
    ? Kind extends "subscription"
      ? StreamResolver<Node>
      : CallResolver<Node>
    : { readonly [Name in keyof Node]: CodeImplementation<Node[Name]> }

type Tree = Readonly<Record<string, unknown>>
export interface Procedures {
  readonly [name: string]: AnyProcedure | Procedures
}

/** The router that serves a contract. It is not built when a route has nobody to answer it. */
export const implementCodeContract =
  <Contract extends object>(contract: Contract, implementation: CodeImplementation<Contract>) =>
  /** Answers the same contract in the cloud. */
  (codeProcedureClient: object) =>
    codeRouter(
      implementTree(contract as Tree, codeProcedureClient as Tree, implementation as Tree, [])
    )

/**
 * `parents` serves the error messages only. With the contract `{ sessions: { find } }` and the
 * implementation `{ sessions: {} }`, the walk reaches `find` with the parents `["sessions"]` and
 * throws for "sessions.find".
 */
function implementTree(
  contract: Tree,
  cloud: Tree,
  implementation: Tree | undefined,
  parents: readonly string[]
): Procedures {
  const implement = ([name, node]: [string, unknown]) => {
    const path = [...parents, name]
    // Optional, so that a branch missing as a whole is still walked down to its first route, whose
    // full path the error then names.
    const next = implementation?.[name]
    return [
      name,
      isRoute(node)
        ? implementRoute(node, cloud[name] as CloudProcedure, next, path.join("."))
        : implementTree(node as Tree, cloud[name] as Tree, next as Tree | undefined, path)
    ]
  }
  return Object.fromEntries(Object.entries(contract).map(implement)) as Procedures
}

function implementRoute(
  route: ServiceRoute,
  cloudProcedure: CloudProcedure,
  resolve: unknown,
  path: string
): AnyProcedure {
  // Checks only that there is a function. That it fits the route's kind rests on the type
  // `CodeImplementation`, as the casts below take it for granted.
  if (typeof resolve !== "function") throw new Error(`Expected Code implementation: ${path}`)
  switch (route.kind) {
    case "query":
      return implementCodeQuery(route, cloudProcedure, resolve as CallResolver<ServiceRoute>)
    case "mutation":
      return implementCodeMutation(route, cloudProcedure, resolve as CallResolver<ServiceRoute>)
    case "subscription":
      return implementCodeSubscription(
        route,
        cloudProcedure,
        resolve as StreamResolver<ServiceRoute>
      )
    default:
      throw new Error(`Unsupported Code contract route: ${path}`)
  }
}

/**
 * A branch may well have a member called `kind`: that would be an object and not a string, so it
 * still counts as a branch.
 */
const isRoute = (node: unknown): node is ServiceRoute =>
  typeof (node as Partial<ServiceRoute>).kind === "string"

import { serviceRouter } from "#shared/service/serviceRouter.ts"
import { createHTTPHandler } from "@trpc/server/adapters/standalone"
import type { IncomingMessage, ServerResponse } from "node:http"
import { settings } from "./areas/settings.ts"
import { user } from "./areas/user.ts"
import type { CloudData } from "./CloudData.ts"
import { spoil, type Fault } from "./Faults.ts"

/** Answers as the cloud does, from what it has stored. */
export class CloudService {
  /** What tests want to go wrong. */
  fault: Fault = {}
  /** Method and address of each request, in their order. */
  readonly arrived: string[] = []
  readonly #answerProcedure: (request: IncomingMessage, response: ServerResponse) => void

  constructor(data: CloudData) {
    this.#answerProcedure = createHTTPHandler({
      basePath: "/api/trpc/",
      router: serviceRouter({ settings, user: user(data) }),
      onError({ error, path }) {
        if (error.code === "INTERNAL_SERVER_ERROR")
          console.error(`The cloud failed: ${path}`, error)
      }
    })
  }

  answer = async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const { method, url = "" } = request
    this.arrived.push(`${method} ${url}`)
    if (!(await spoil(this.fault, request, response))) return
    if (url.startsWith("/api/trpc/")) this.#answerProcedure(request, response)
    else response.writeHead(404).end()
  }
}

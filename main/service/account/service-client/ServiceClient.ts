import { Context, Layer } from "effect"
import { resolveProceduresURL } from "../resolveServiceURL.ts"
import { callProcedures, type ProcedureCalls } from "./callProcedures.ts"
import { makeTrpcClient, type TrpcClientOptions } from "./makeTrpcClient.ts"

/** Calls the service for whoever is signed in. `toEffectClient` gives the procedures their types. */
export class ServiceClient extends Context.Service<ServiceClient, ProcedureCalls>()(
  "account/ServiceClient"
) {
  /** `fetch` sends what belongs to the account along. */
  static readonly layer = (options: Omit<TrpcClientOptions, "url">) =>
    Layer.sync(ServiceClient, () =>
      callProcedures(makeTrpcClient({ url: resolveProceduresURL, ...options }))
    )
}

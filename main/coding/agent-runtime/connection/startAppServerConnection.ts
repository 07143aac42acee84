import { ProcessAppServerTransport } from "../transport/ProcessAppServerTransport.ts"
import { AppServerConnectionError } from "./failures.ts"
import { RpcAppServerConnection } from "./RpcAppServerConnection.ts"
import type { AppServerStartOptions } from "./startOptions.ts"

/**
 * Starts a runtime and introduces the app to it. `onSpawn` gets the connection before it is ready, for
 * a caller who may have to kill it at once.
 */
export async function startAppServerConnection(
  options: AppServerStartOptions,
  signal?: AbortSignal,
  onSpawn?: (connection: RpcAppServerConnection) => void
): Promise<RpcAppServerConnection> {
  const connection = new RpcAppServerConnection(new ProcessAppServerTransport(options), options)
  onSpawn?.(connection)
  return initializeOrClose(connection, signal)
}

/** A connection that does not come to be is closed before its failure is told. */
export async function initializeOrClose(
  connection: RpcAppServerConnection,
  signal?: AbortSignal
): Promise<RpcAppServerConnection> {
  const close = (): void => void connection.close()
  signal?.addEventListener("abort", close, { once: true })
  try {
    signal?.throwIfAborted()
    await connection.initialize()
    return connection
  } catch (cause) {
    const isAborted = signal?.aborted === true
    await connection.close()
    if (!isAborted) throw cause
    const message = "App-server startup aborted"
    throw new AppServerConnectionError({ message, cause, stderr: connection.stderr() })
  } finally {
    signal?.removeEventListener("abort", close)
  }
}

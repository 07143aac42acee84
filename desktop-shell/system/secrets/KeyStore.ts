/** Where the user's system keeps one key of the app. Each call fails when the store does. */
export interface KeyStore {
  /** Null when there is no key yet. */
  read(): Promise<string | null>
  write(key: string): Promise<void>
}

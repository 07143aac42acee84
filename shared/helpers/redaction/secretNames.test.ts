import { expect, it } from "vitest"
import { isCountLabel, isSecretKey, keyWordsWithoutNumber } from "./secretNames.ts"
import { isSecretValue } from "./secretValues.ts"

it.each([
  ["X-Api-Key", ["x", "api", "key"]],
  ["oldAPIKey2", ["old", "api", "key"]],
  ["access_token_12", ["access", "token"]],
  ["2024", []]
])("reads the words of %s", (key, words) => {
  expect(keyWordsWithoutNumber(key)).toEqual(words)
})

it("tells secret names from others", () => {
  const secret = `password userPasswords DB_PASS mysql_pwd _auth token2 apikey x-api-key AccountKey
    aws_secret_access_key clientSecret github.token credentials Set-Cookie pre-shared-key`
  const harmless = `pwd pass auth key keys primary_key public_key keyboard tokenizer token_type
    nextPageToken imagePullSecret password_reset author compass secretName`
  expect(secret.split(/\s+/).filter((name) => !isSecretKey(name))).toEqual([])
  expect(harmless.split(/\s+/).filter(isSecretKey)).toEqual([])
})

it.each([
  ["input_tokens", true],
  ["max_token", true],
  ["sigs", true],
  ["token", false],
  ["refresh_tokens", false],
  ["count", false]
])("%s counts: %s", (label, counts) => {
  expect(isCountLabel(label)).toBe(counts)
})

it.each([
  ["password", "hunter", true],
  ["password", '\\"1234\\"', true],
  ["max_tokens", "4096", false],
  ["access_tokens", "4096", true],
  ["db.Password", "'password'", false],
  ["apiKey", "${API_KEY}", false],
  ["apiKey", "session.apiKey", false],
  ["token", '"[REDACTED]"', false],
  ["token", "", false]
])("%s with the value %s holds a secret: %s", (name, value, secret) => {
  expect(isSecretValue(name, value)).toBe(secret)
})

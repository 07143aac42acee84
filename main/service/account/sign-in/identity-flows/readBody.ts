/** What an answer says, without using it up; null when that is no JSON. */
export async function readBody(response: Response): Promise<unknown> {
  try {
    return await response.clone().json()
  } catch {
    return null
  }
}

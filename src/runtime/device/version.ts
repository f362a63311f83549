/** "1.0.558" is 10558: one digit each for major and minor, three for the patch. */
export function versionCodeOf(version: string): number {
  const [major = 0, minor = 0, patch = 0] = version.split('.').map(Number)
  return major * 10_000 + minor * 1_000 + patch
}

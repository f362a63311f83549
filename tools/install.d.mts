/**
 * Gives TypeScript the types of the plain JavaScript module `install.mjs`.
 */
export function installPackages(): Promise<void>
export function findChromium(): string

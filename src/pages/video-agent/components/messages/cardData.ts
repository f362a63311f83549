/** Reads the data of the director's cards. Missing or invalid values are left out, so that no card fails. */
import { asRecord, countOf, recordsOf, type ServerRecord } from '@/utils/serverFields'
import { isWebAddress } from '../../composables/directorReply'
import type { VideoAction, VideoDirectorMessage } from '../../records'

export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''

/** Keeps one decimal, as shots follow the bars of the music, and two may begin in the same second. */
export const secondsOf = (value: unknown): string => countOf(value).toFixed(1)

export const filesOf = (asset: unknown): ServerRecord[] => {
  const { file_manifest, files } = asRecord(asset)
  return recordsOf(asRecord(file_manifest).files ?? files).filter(({ url }) => isWebAddress(url))
}

const DESIGNED = new Set<unknown>(['identity_board', 'standardized_asset'])
const GIVEN = new Set<unknown>(['source', 'source_reference'])

export const isDesigned = ({ role }: ServerRecord) => DESIGNED.has(role)

function preferred(files: ServerRecord[], isBetter: (file: ServerRecord) => boolean) {
  const better = files.filter(isBetter)
  return better.length > 0 ? better : files
}

/** Returns the pictures of the finished design, or all pictures if there is no design yet. */
export const imagesOf = (asset: unknown): ServerRecord[] =>
  preferred(
    filesOf(asset).filter(({ media_type }) => media_type === 'image'),
    isDesigned,
  )

export const soundsOf = (asset: unknown): ServerRecord[] =>
  preferred(
    filesOf(asset).filter(({ media_type }) => media_type === 'audio'),
    ({ role }) => !GIVEN.has(role),
  )

/** Returns the design before the current one. */
export function previousPreviewVersion(asset: unknown): ServerRecord | undefined {
  const { previewVersions, restoredPreviewRevision } = asRecord(asRecord(asset).profile)
  const limit = Number(restoredPreviewRevision) || Infinity
  return recordsOf(previewVersions)
    .filter(({ revision }) => Number(revision) < limit)
    .toSorted((one, other) => Number(one.revision) - Number(other.revision))
    .at(-1)
}

/** Returns the buttons that choose one of a card's directions. */
export function takesOf({ template, templateData, actions }: VideoDirectorMessage): VideoAction[] {
  if (template !== 'video_creative_directions') return []
  const ids = new Set(recordsOf(templateData.directions).map((one) => textOf(one.directionId)))
  return actions.filter(({ video_action }) => ids.has(video_action?.choice ?? ''))
}

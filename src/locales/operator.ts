/** The name and addresses of the company that runs this app. They replace stand-ins in the messages. */
import { buildEnv } from '@/utils/buildEnv'
import { partnerPolicy } from '@/utils/partnerPolicies'

const settings = import.meta.env as Record<string, string | undefined>

const details: Record<string, string> = {
  '[[company]]': settings.VITE_OPERATOR_NAME || 'QOVA',
  '[[address]]': settings.VITE_OPERATOR_ADDRESS || buildEnv.H5_BASE_URL,
  "service{'@'}qova.example": settings.VITE_OPERATOR_EMAIL || 'service@qova.example',
  'https://www.qova.example': buildEnv.H5_BASE_URL,
}

export const operatorPattern = String.raw`\[\[(?:company|address)\]\]|service\{'@'\}qova\.example|https://www\.qova\.example(?:/partners/[a-z-]+)?`

export function operatorDetail(standIn: string): string | undefined {
  const partner = standIn.split('/partners/')[1]
  return partner ? partnerPolicy(partner) : details[standIn]
}

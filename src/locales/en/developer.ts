/** Developer access. */
export default {
  'developer.authorize.bind_qova_account': 'Connect your QOVA account',

  'developer.authorized_apps.authorized_application': 'Connected apps',

  'developer.mcp_key_list.cancellation': 'Cancellation',
  'developer.mcp_key_list.operation_failed_please_try_again': 'Operation failed, please try again',

  'developer.home.ai_tool_skill_access': 'Connect an AI tool',
  'developer.home.command_line_tools': 'Command line',

  'developer.mcp.creation_failed': 'Creation failed',

  'developer.sdk.reload': 'Reload',
} as const

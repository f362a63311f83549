/** The user agreement: which clauses stand where. */
import type { LegalText } from './legalText'

export const userAgreement: LegalText<'legal.agreement.'> = {
  family: 'legal.agreement.',
  title: 'qova_user_service_agreement',
  sections: [
    {
      heading: 'text_1_effectiveness_and_application_of_the',
      body: [
        'text_1_this_agreement_is_jointly_concluded',
        'text_2_this_agreement_applies_to_all',
        'text_3_the_platform_has_the_right',
        'text_4_this_agreement_is_the_core',
      ],
    },
    {
      heading: 'text_2_account_registration_and_management',
      body: [
        'text_1_you_need_to_complete_the',
        'text_2_you_are_fully_responsible_for',
        'text_3_the_platform_has_the_right_2',
        'text_4_if_the_account_has_not',
        'text_5_you_can_apply_to_cancel',
      ],
    },
    {
      heading: 'text_3_software_licensing_and_service_usage',
      body: [
        { sub: 'text_1_software_license' },
        'text_1_you_can_download_the_qova',
        'text_2_without_written_authorization_from_the',
        {
          list: [
            'text_1_delete_the_copyright_information_and',
            'text_2_reverse_engineer_reverse_assemble_reverse',
            'text_3_use_plug_ins_plug_ins',
            'text_4_copy_modify_and_disseminate_software',
            'text_5_other_behaviors_that_infringe_the',
          ],
        },
        'text_3_the_software_may_contain_third',
        { sub: 'text_2_service_content' },
        'text_1_the_platform_provides_you_with',
        {
          list: [
            'text_1_ai_music_video_creation_service',
            'text_2_music_video_listening_and_dissemination',
            'text_3_community_communication_services_posting_comments',
            'text_4_membership_and_paid_services_provide',
            'text_5_future_expansion_services_including_but',
          ],
        },
        { sub: 'text_3_use_prohibited' },
        'text_1_you_promise_not_to_engage',
        {
          list: [
            'text_1_violate_laws_and_regulations_publish',
            'text_2_infringe_other_people_s_intellectual',
            'text_3_use_platform_services_to_conduct',
            'text_4_use_unauthorized_third_party_tools',
            'text_5_other_behaviors_that_damage_the',
          ],
        },
        'text_2_the_platform_has_the_right',
        { sub: 'text_4_ai_deep_synthesis_content_identification' },
        'text_1_if_the_music_video_and',
        {
          list: [
            'text_1_audio_content_add_voice_prompts',
            'text_2_video_content_add_significant_logos',
            'text_3_text_creation_instructions_add_text',
          ],
        },
        'text_2_you_shall_not_maliciously_delete',
      ],
    },
    {
      heading: 'text_4_intellectual_property_terms',
      body: [
        'text_1_the_platform_owns_all_intellectual',
        'text_2_for_music_video_works_you',
        {
          list: [
            'text_1_the_intellectual_property_rights_of',
            'text_2_regardless_of_the_ownership_of',
            'text_3_the_granted_right_of_use',
            'text_4_if_your_creative_materials_contain',
            'text_5_the_recommendation_and_dissemination_services',
          ],
        },
        'text_3_the_intellectual_property_rights_of',
        'text_4_you_agree_that_the_platform',
      ],
    },
    {
      heading: 'text_5_advertising_and_promotion_terms',
      body: [
        'text_1_you_agree_that_in_the',
        'text_2_the_platform_provides_you_with',
        'text_3_you_are_not_allowed_to',
      ],
    },
    {
      heading: 'text_6_change_suspension_and_termination_of',
      body: [
        'text_1_the_platform_has_the_right',
        'text_2_if_the_platform_plans_to',
        'text_3_if_you_violate_the_provisions',
      ],
    },
    {
      heading: 'text_7_disclaimer',
      body: [
        'text_1_the_ai_creation_tools_provided',
        'text_2_the_platform_strives_to_ensure',
        'text_3_the_content_posted_by_users',
        'text_4_if_the_platform_takes_measures',
      ],
    },
    {
      heading: 'text_8_liability_for_breach_of_contract',
      body: ['text_1_if_you_violate_this_agreement', 'text_2_if_the_platform_violates_this'],
    },
    {
      heading: 'text_9_application_of_law_and_dispute',
      body: ['text_1_this_agreement_shall_be_governed', 'text_2_disputes_between_you_and_the'],
    },
    {
      heading: 'text_10_others',
      body: ['text_1_the_title_of_this_agreement', 'text_2_contact_information_of_the_platform'],
    },
  ],
}

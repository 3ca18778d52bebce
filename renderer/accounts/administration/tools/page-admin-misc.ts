import { Component } from '@angular/core';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { Page } from '../../../frame/widgets/page';
import { ImpersonationTool } from './impersonation-tool';
import { ResetLinkTool } from './reset-link-tool';
import { TestEmailTool } from './test-email-tool';

@Component({
  selector: 'app-page-admin-misc',
  imports: [ImpersonationTool, KeepFocus, Page, ResetLinkTool, TestEmailTool],
  template: `
    <app-page appKeepFocus heading="Administrator tools">
      <app-test-email-tool />
      <app-reset-link-tool />
      <app-impersonation-tool />
    </app-page>
  `,
})
export class PageAdminMisc {}

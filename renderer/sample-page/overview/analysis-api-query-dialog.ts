/*
 * Shows how to fetch one analysis through the public API, as a curl and a Python command. The
 * frame gets both builders as functions and supplies the endpoint.
 */
import { Component } from '@angular/core';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { ApiQueryFrame } from '../../samples/api-query-frame';

/** Its data is the sample's public id. */
@Component({
  selector: 'app-analysis-api-query-dialog',
  imports: [ApiQueryFrame],
  template: `
    <app-api-query-frame
      heading="API Query — Analysis Details"
      path="/api-public/v1/analyses"
      [bash]="curlCommand"
      [python]="pythonCommand"
      (closed)="dialog.close()"
    >
      Fetch this analysis programmatically via the public API.
    </app-api-query-frame>
  `,
})
export class AnalysisApiQueryDialog {
  readonly dialog = injectDialogRef<string>();

  /**
   * An arrow function keeps this bound when the frame calls it. URLSearchParams encodes the id, so
   * 'a b' becomes id=a+b, and the closing backslash continues the shell command on the next line.
   */
  protected readonly curlCommand = (endpoint: string) =>
    [`curl "${endpoint}?${new URLSearchParams({ id: this.dialog.data })}" \\`, '  -u YOUR_EMAIL:YOUR_API_KEY'].join(
      '\n',
    );

  /**
   * JSON.stringify adds the quotes and escapes those inside the id, so the line stays a valid
   * Python string.
   */
  protected readonly pythonCommand = (endpoint: string) =>
    [
      'import requests',
      '',
      `url = "${endpoint}"`,
      `params = {"id": ${JSON.stringify(this.dialog.data)}}`,
      'response = requests.get(url, params=params, auth=("YOUR_EMAIL", "YOUR_API_KEY"))',
      'response.raise_for_status()',
      'analysis = response.json()',
      "print(analysis.get('summary', {}).get('name'))",
    ].join('\n');
}
